namespace Engine.Interface;

/// <summary>Sent when a pointer was pressed and released on the same element, even if another element captured it in between.</summary>
public sealed class ClickEvent : PointerEvent;
