namespace Engine.Interface;

/// An element for a picture, which is its background.
public class Image : Element;
