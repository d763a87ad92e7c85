using Batch = Jitter2.Parallelization.Parallel.Batch;

namespace Engine.Animation;

/// Takes all bodies to their next pose, once a frame, and then the timelines, whose poses win.
public static class Animations
{
    /// Fewer bodies than this for each core aren't worth waking it.
    const int FewestAtOnce = 4;

    static readonly Action<Batch> blend = static batch =>
    {
        for (var i = batch.Start; i < batch.End; i++)
            LayerPlayer.Running[i].Blend();
    };

    public static void RunIn(GameLoop loop) => loop.Animate += () => Evaluate(Time.Delta);

    /// By index: what a clip calls may remove bodies.
    public static void Evaluate(float seconds)
    {
        for (var i = 0; i < LayerPlayer.Running.Count; i++)
            LayerPlayer.Running[i].Advance(seconds);
        var count = LayerPlayer.Running.Count;
        if (count < 2 * FewestAtOnce)
            blend(new Batch(0, count));
        else
        {
            // The threads of the physics, which rest meanwhile. Without an order to sleep they spin until the next step.
            Jitter2.Parallelization.Parallel.ForBatch(0, count, Math.Min(count / FewestAtOnce, Environment.ProcessorCount), blend);
            Jitter2.Parallelization.ThreadPool.Instance.PauseWorkers();
        }
        foreach (var player in LayerPlayer.Running)
            player.Show();
        for (var i = 0; i < TimelinePlayer.Running.Count; i++)
            TimelinePlayer.Running[i].Evaluate(seconds);
    }
}
