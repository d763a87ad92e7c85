namespace Engine.Animation;

/// Takes all bodies to their next pose, once a frame.
public static class Animations
{
    public static void RunIn(GameLoop loop) => loop.Animate += () => Evaluate(Time.Delta);

    /// By index: what a clip calls may remove bodies.
    public static void Evaluate(float seconds)
    {
        for (var i = 0; i < LayerPlayer.Running.Count; i++)
            LayerPlayer.Running[i].Evaluate(seconds);
    }
}
