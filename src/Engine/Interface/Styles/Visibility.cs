namespace Engine.Interface;

/// <summary>Visibility of an element. Hidden elements keep their space in the layout.</summary>
public enum Visibility { Visible, Hidden }
