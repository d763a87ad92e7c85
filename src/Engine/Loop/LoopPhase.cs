namespace Engine;

/// <summary>A named phase of the frame. Phases run in the order of <see cref="GameLoop.Phases"/>.</summary>
public sealed record LoopPhase(string Name, Action Run)
{
    /// <summary>Reads the input devices and continues tasks that wait for this frame.</summary>
    public const string Input = "Input";

    /// <summary>Runs zero or more physics steps, each with FixedUpdate, the movement of bodies and their collisions.</summary>
    public const string FixedUpdate = "FixedUpdate";

    public const string Update = "Update";

    /// <summary>Evaluates animations and timelines.</summary>
    public const string Animation = "Animation";

    public const string LateUpdate = "LateUpdate";

    /// <summary>Last opportunity to move objects, for corrections of poses and tasks that wait for <see cref="Frame.AfterLate"/>.</summary>
    public const string AfterLate = "AfterLate";

    /// <summary>Updates the interface layout and draws the frame.</summary>
    public const string Render = "Render";
}
