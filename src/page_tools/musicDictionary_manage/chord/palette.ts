/** Colours by index, for the notes of a chord and the dots of the related chords. */
export const palette = ['#e34d59', '#f5a524', '#2ba37b', '#0055ff', '#7c5cff', '#d9568f', '#1d9bb5']
