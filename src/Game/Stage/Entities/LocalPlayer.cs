namespace Veyra.Stage.Entities;

/// <summary>The local player's body, for code that needs to know where the player is.</summary>
public static class LocalPlayer
{
    /// <summary>Null until the player is in a scene.</summary>
    public static BasePlayerController? Body { get; internal set; }

    /// <summary>Null until the player is in a scene, and when the body has been destroyed.</summary>
    public static Transform? Transform => Body.Alive()?.Transform;
}
