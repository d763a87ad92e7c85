/*
 * Whether an element takes part in its parent's flow, as in CSS.
 */
namespace Engine.Interface;

public enum Position { Relative, Absolute }
