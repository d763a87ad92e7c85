namespace Veyra.Stage.Effects;

/// An effect that covers an area of the world.
public interface IAreaEffectInstance : IDisposable
{
    bool IsPlaying { get; }

    void Tick(float deltaTime);

    void Play();

    void Stop();
}
