namespace Engine.Cameras;

/// <summary>The blend between two cameras, given by name. Either name may be <see cref="CameraBrain.AnyCamera"/>.</summary>
public readonly record struct CustomBlend(string From, string To, CameraBlend Blend);
