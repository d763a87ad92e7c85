namespace Veyra.Stage.Effects;

/// <summary>An effect that covers an area of the world.</summary>
public interface IAreaEffectInstance : IDisposable
{
    bool IsPlaying { get; }

    void Tick(float deltaTime);

    void Play();

    void Stop();
}
