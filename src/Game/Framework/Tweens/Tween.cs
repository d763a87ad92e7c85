/*
 * Drives tweeners through two lists. CreateAndPlay makes one and Play puts it into the waiting
 * list. Each frame OnUpdate first advances the running ones, then asks the waiting ones through
 * Wait whether they start, and moves those that do. Stop and Pause only tell the tweener.
 */
using System.Numerics;
using Engine;
using Veyra.Framework.Core;

namespace Veyra.Framework.Lib;

/// Plays tweens, after all managers of the usual priority. A tween starts in the next frame at the earliest, so it can be
/// configured after it was made.
public sealed class Tween : BaseManager<Tween>
{
    readonly List<Tweener> _runningList = [];
    readonly List<Tweener> _waitingList = [];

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
        // Needs the manager's instance to exist. Going to the waiting list also keeps the running
        // list unchanged while an update walks through it.
        p_instance!._waitingList.Add(tweener);
        return tweener;
    }

    public static void Stop(Tweener tweener) => tweener.Stop();

    public static void Pause(Tweener tweener) => tweener.Pause();

    protected override void OnUpdate(float deltaTime)
    {
        // Backwards, so that RemoveAt shifts only entries already visited.
        for (var i = _runningList.Count - 1; i >= 0; i--)
        {
            var tweener = _runningList[i];
            // Keeps its place in the list without advancing.
            if (tweener.IsPaused)
                continue;
            tweener.Update(deltaTime);
            if (!tweener.IsPlaying)
                _runningList.RemoveAt(i);
        }
        // After the running ones, so that a tween which starts now gets its first Update in the
        // next frame.
        for (var i = _waitingList.Count - 1; i >= 0; i--)
        {
            var tweener = _waitingList[i];
            var starts = tweener.Wait(deltaTime, out var isOver);
            // One that is over without having started is removed below and never runs.
            if (!starts && !isOver)
                continue;
            _waitingList.RemoveAt(i);
            if (!starts)
                continue;
            _runningList.Add(tweener);
            tweener.Play();
        }
    }
}
