namespace Engine.Interface;

/// A pointer went down and up on the same element, whoever held it in between.
public sealed class ClickEvent : PointerEvent;
