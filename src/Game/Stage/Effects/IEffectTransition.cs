namespace Veyra.Stage.Effects;

/// What changes in an effect before it is freed.
public interface IEffectTransition
{
    bool IsComplete { get; }

    void Update(float deltaTime);

    /// When the effect is gone: its copy looks as before.
    void Complete();
}
