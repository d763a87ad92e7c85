namespace Engine.Interface;

/// <summary>An element that shows a picture as its background.</summary>
public class Image : Element;
