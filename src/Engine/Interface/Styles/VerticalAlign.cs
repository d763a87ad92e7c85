/*
 * Sets how much spare height goes above the lines: none, half or all.
 */
namespace Engine.Interface;

public enum VerticalAlign { Top, Middle, Bottom }
