namespace Engine.Interface;

/// Fill stretches the picture, cover crops it, contain leaves space around it.
public enum BackgroundSize { Fill, Cover, Contain }
