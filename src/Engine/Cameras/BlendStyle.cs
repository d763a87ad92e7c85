namespace Engine.Cameras;

/// How the picture goes from one camera to the next.
public enum BlendStyle { Cut, EaseInOut, EaseIn, EaseOut, Linear }
