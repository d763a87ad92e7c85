namespace Engine.Interface;

/// <summary>Shows a text.</summary>
public class Label : TextElement;
