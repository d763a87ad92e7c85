/*
 * Handlers read the phase to tell parents from the target.
 */
namespace Engine.Interface;

public enum EventPhase { Down, AtTarget, Up }
