namespace Engine.Interface;

/// <summary>Alignment across the direction of a row or column. Auto uses the parent's setting for its children.</summary>
public enum Align { Auto, Stretch, FlexStart, Center, FlexEnd }
