namespace Soundscape;

/// <summary>A sung note: the step on which it begins, its MIDI number, and its length in steps.</summary>
readonly record struct Note(int Step, int Pitch, int Length);
