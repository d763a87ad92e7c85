using Batch = Jitter2.Parallelization.Parallel.Batch;

namespace Engine.Animation;

/// <summary>Evaluates all running animations once per frame, and then the timelines, whose poses take precedence.</summary>
public static class Animations
{
    /// <summary>Smallest number of bodies for each core. With fewer, waking another thread costs more than it saves.</summary>
    const int FewestAtOnce = 4;

    static readonly Action<Batch> blend = static batch =>
    {
        for (var i = batch.Start; i < batch.End; i++)
            LayerPlayer.Running[i].Blend();
    };

    public static void RunIn(GameLoop loop) => loop.Animate += () => Evaluate(Time.Delta);

    /// <summary>
    /// Advances all animations by this time and poses the bodies. The loops go by index, because callbacks of clips may remove bodies.
    /// </summary>
    public static void Evaluate(float seconds)
    {
        for (var i = 0; i < LayerPlayer.Running.Count; i++)
            LayerPlayer.Running[i].Advance(seconds);
        var count = LayerPlayer.Running.Count;
        if (count < 2 * FewestAtOnce)
            blend(new Batch(0, count));
        else
        {
            // The worker threads of the physics are idle at this point of the frame, so they calculate the poses. They are paused
            // afterwards, because they would spin until the next physics step otherwise.
            Jitter2.Parallelization.Parallel.ForBatch(0, count, Math.Min(count / FewestAtOnce, Environment.ProcessorCount), blend);
            Jitter2.Parallelization.ThreadPool.Instance.PauseWorkers();
        }
        foreach (var player in LayerPlayer.Running)
            player.Show();
        for (var i = 0; i < TimelinePlayer.Running.Count; i++)
            TimelinePlayer.Running[i].Evaluate(seconds);
    }
}
