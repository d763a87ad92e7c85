namespace Veyra.Play.Activities;

/// Whether a dancer would come with him now.
public enum DancerMood
{
    Ready,
    LikesHimTooLittle,
    OffToday,
}
