namespace Engine.Cameras;

/// A blend between two cameras that are named; either name may be CameraBrain.AnyCamera.
public readonly record struct CustomBlend(string From, string To, CameraBlend Blend);
