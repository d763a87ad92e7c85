namespace Engine.Animation;

/// What a designer sets for a clip.
public abstract class TimelineClipAsset
{
    /// Once each time that a player begins its timeline. Named objects of the scene are asked of the player here.
    public abstract TimelineBehaviour CreateBehaviour(TimelinePlayer player);
}
