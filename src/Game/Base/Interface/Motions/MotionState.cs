/*
 * Pairs a motion with its playback time in a pooled object. GetState sets only the motion, so a
 * reused state relies on Clear for time zero and isPlaying false.
 */
namespace Veyra.Base.Interface;

public sealed class MotionState : IReference
{
    public UIMotionSO motion = null!;
    public float currentTime;
    public bool isPlaying;

    public static MotionState GetState(UIMotionSO motion)
    {
        var state = ReferencePool.Get<MotionState>();
        state.motion = motion;
        return state;
    }

    public static void FreeState(MotionState state) => ReferencePool.Release(state);

    void IReference.Clear()
    {
        motion = null!;
        currentTime = 0;
        isPlaying = false;
    }
}
