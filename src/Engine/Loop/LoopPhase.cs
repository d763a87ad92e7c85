namespace Engine;

/// A named step of the frame. Phases run in the order of the loop's list.
public sealed record LoopPhase(string Name, Action Run)
{
    /// Devices are read, and tasks that wait for this frame go on.
    public const string Input = "Input";

    /// None or more physics steps, each with the fixed hooks, the bodies and their collisions.
    public const string FixedUpdate = "FixedUpdate";

    public const string Update = "Update";

    /// Animation and timelines take their poses.
    public const string Animation = "Animation";

    public const string LateUpdate = "LateUpdate";

    /// Last chance to move anything: corrections of poses, and tasks that wait for the late point.
    public const string AfterLate = "AfterLate";

    /// Interface layout, cameras, the frame packet, drawing.
    public const string Render = "Render";
}
