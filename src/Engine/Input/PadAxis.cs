namespace Engine.Input;

/// <summary>Axes of a gamepad. Sticks range from -1 to 1, with right and down positive; triggers from 0 to 1.</summary>
public enum PadAxis : byte { LeftX, LeftY, RightX, RightY, LeftTrigger, RightTrigger }
