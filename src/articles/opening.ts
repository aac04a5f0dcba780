import type { ArticleListEntry } from "../content/articles.ts";
import { journeys } from "../journeys/journeys.ts";

export const openArticle = ({ id }: ArticleListEntry) => void journeys().openTextById(id);
