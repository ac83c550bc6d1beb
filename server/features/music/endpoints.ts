/*
 * Joins the history, picture and sound endpoints into one list.
 */
import dictionaryPictures from './dictionaryPictures'
import dictionarySounds from './dictionarySounds'
import history from './history'

export default [...history, ...dictionaryPictures, ...dictionarySounds]
