namespace Veyra.Stage.Effects;

/// <summary>A gradual change of an effect before it is freed.</summary>
public interface IEffectTransition
{
    bool IsComplete { get; }

    void Update(float deltaTime);

    /// <summary>Restores the original appearance for the next use. Called when the effect is freed.</summary>
    void Complete();
}
