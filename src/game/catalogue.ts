/** The tables that no game can do without are read and checked before the first screen: a broken one stops the start. */
import '../combat/result/battleResult';
import '../combat/result/raid';
import '../people/levels';
import '../people/training';
