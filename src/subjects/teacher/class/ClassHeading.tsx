import { TourStep } from "../../../controls/index.ts";
import { CLASS_PAGES, type ClassFrameProps, classTitle } from "../classPages.ts";

interface ClassHeadingProps extends Pick<ClassFrameProps, "name" | "page"> {
  /** Where it stands in a heading already it is no other one. */
  as: "h1" | "span";
}

/** The name of the class. Who hears the app also hears which of its pages is open. */
export const ClassHeading = ({ name, page, as: Words }: ClassHeadingProps) => (
  <TourStep tourKey="class-name" title="Classroom" description="This is the classroom you are in">
    <Words>
      {classTitle(name)}
      <span className="unseen"> {CLASS_PAGES[page].name}</span>
    </Words>
  </TourStep>
);
