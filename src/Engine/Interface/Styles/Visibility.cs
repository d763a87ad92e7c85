namespace Engine.Interface;

/// What is hidden keeps its space.
public enum Visibility { Visible, Hidden }
