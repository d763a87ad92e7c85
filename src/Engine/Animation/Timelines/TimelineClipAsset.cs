namespace Engine.Animation;

/// <summary>Settings of a timeline clip, as written in data files.</summary>
public abstract class TimelineClipAsset
{
    /// <summary>
    /// Creates the behaviour each time that a player prepares its timeline. Objects of the scene can be looked up through <see
    /// cref="TimelinePlayer.Reference{T}"/>.
    /// </summary>
    public abstract TimelineBehaviour CreateBehaviour(TimelinePlayer player);
}
