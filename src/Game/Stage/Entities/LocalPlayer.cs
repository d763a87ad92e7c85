namespace Veyra.Stage.Entities;

/// <summary>Provides the local player's body.</summary>
public static class LocalPlayer
{
    /// <summary>The local player, or null before the player has entered a scene.</summary>
    public static BasePlayerController? Body { get; internal set; }

    /// <summary>Position of the local player, or null before the player has entered a scene or if the body was destroyed.</summary>
    public static Transform? Transform => Body.Alive()?.Transform;
}
