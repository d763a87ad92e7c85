namespace Engine.Cameras;

/// <summary>Curve by which the view moves from one camera to the next.</summary>
public enum BlendStyle { Cut, EaseInOut, EaseIn, EaseOut, Linear }
