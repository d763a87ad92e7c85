/*
 * Travels through the parents, but skips disabled elements and their contents.
 */
namespace Engine.Interface;

public sealed class PointerDownEvent : PointerEvent;
