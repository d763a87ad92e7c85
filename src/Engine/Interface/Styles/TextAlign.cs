/*
 * Decides how much of a line's free width lies left of it: none, half or all.
 */
namespace Engine.Interface;

public enum TextAlign { Left, Center, Right }
