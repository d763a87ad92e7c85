namespace Engine.Interface;

/// <summary>Fill stretches the image, Cover crops it and Contain leaves space around it.</summary>
public enum BackgroundSize { Fill, Cover, Contain }
