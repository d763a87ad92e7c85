/*
 * Drives tweeners through two lists: Play puts one into waitingList, and OnUpdate moves it to
 * runningList once its Wait reports a start, then updates it until it no longer plays. Stop and
 * Pause act on the tweener alone; entries leave the lists only in OnUpdate. Play reads p_instance,
 * so the manager must exist by then.
 */
using System.Numerics;

namespace Veyra.Base.Framework;

/// <summary>
/// Plays tweens, after all managers of default priority. A tween starts in the next frame at the earliest, so it can still be configured
/// after its creation.
/// </summary>
public sealed class Tween : BaseManager<Tween>
{
    readonly List<Tweener> runningList = [];
    readonly List<Tweener> waitingList = [];

    public override int Priority => ManagerPriority.Tween;

    public static Tweener CreateAndPlay(float start, float end, float duration) => Play(Tweener.Create(start, end, duration));

    public static Tweener CreateAndPlay(Vector2 start, Vector2 end, float duration) => Play(Tweener.Create(start, end, duration));

    public static Tweener CreateAndPlay(Vector3 start, Vector3 end, float duration) => Play(Tweener.Create(start, end, duration));

    public static Tweener CreateAndPlay(Vector4 start, Vector4 end, float duration) => Play(Tweener.Create(start, end, duration));

    public static Tweener CreateAndPlay(Quaternion start, Quaternion end, float duration) => Play(Tweener.Create(start, end, duration));

    public static Tweener CreateAndPlay(Color start, Color end, float duration) => Play(Tweener.Create(start, end, duration));

    public static Tweener CreateAndPlay(TweenValue start, TweenValue end, float duration) => Play(Tweener.Create(start, end, duration));

    public static Tweener Play(Tweener tweener)
    {
        p_instance!.waitingList.Add(tweener);
        return tweener;
    }

    public static void Stop(Tweener tweener) => tweener.Stop();

    public static void Pause(Tweener tweener) => tweener.Pause();

    protected override void OnUpdate(float deltaTime)
    {
        // Runs backwards, so that RemoveAt shifts only entries already visited. This loop precedes
        // the waiting one, so a tweener that starts now gets its first Update here in the next
        // frame.
        for (var i = runningList.Count - 1; i >= 0; i--)
        {
            var tweener = runningList[i];
            if (tweener.IsPaused)
                continue;
            tweener.Update(deltaTime);
            if (!tweener.IsPlaying)
                runningList.RemoveAt(i);
        }
        for (var i = waitingList.Count - 1; i >= 0; i--)
        {
            var tweener = waitingList[i];
            var starts = tweener.Wait(deltaTime, out var isOver);
            // A tweener that is over without having started is removed below and dropped without
            // Play.
            if (!starts && !isOver)
                continue;
            waitingList.RemoveAt(i);
            if (!starts)
                continue;
            // The backward loop reverses tweeners that start together: waiting [A, B] is appended
            // as B, A.
            runningList.Add(tweener);
            tweener.Play();
        }
    }
}
