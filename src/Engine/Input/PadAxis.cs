namespace Engine.Input;

/// Sticks from -1 to 1, right and down positive; triggers from 0 to 1.
public enum PadAxis : byte { LeftX, LeftY, RightX, RightY, LeftTrigger, RightTrigger }
