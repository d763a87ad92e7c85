namespace Veyra.Play.Activities;

/// <summary>Whether a dancer is available to the player.</summary>
public enum DancerMood
{
    Ready,
    LikesHimTooLittle,
    OffToday,
}
