/** What landmarks stand on, drawn after them so that it covers their feet. */
export const MEADOW = `<path class="ground" d="M0 98q60-9 120 0v22H0z"/>`;

export const WATER = `<path class="ground" d="M0 96h120v24H0z"/>
<path class="pale line" stroke-width="2" d="M26 102h20M58 101h30M38 108h28M76 108h14M50 114h18"/>`;

export const HILLS = `<path class="far" d="M0 82q22-20 44-8 30-24 76 0v46H0z"/>`;
export const TOWN = `<path class="far" d="M0 100V80h10v-8h12v14h10v-8h12v22zM120 100V76h-10v-6H98v12H88v-6H76v24z"/>`;
