namespace Engine.Interface;

/// A text on the screen.
public class Label : TextElement;
