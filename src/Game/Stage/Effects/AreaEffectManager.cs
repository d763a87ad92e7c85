/*
 * Takes ownership of effects: Play registers and starts one, OnUpdate ticks it and disposes it
 * once it stops playing, and OnShutdown disposes those still registered.
 */
namespace Veyra.Stage.Effects;

/// <summary>Updates the effects of areas until they end.</summary>
public sealed class AreaEffectManager : BaseManager<AreaEffectManager>
{
    readonly List<IAreaEffectInstance> effects = new(16);

    public static void Play(IAreaEffectInstance effect)
    {
        p_instance!.effects.Add(effect);
        effect.Play();
    }

    protected override void OnUpdate(float deltaTime)
    {
        // Runs backwards, because RemoveAt shifts the later effects down, and those have already
        // been ticked.
        for (var i = effects.Count - 1; i >= 0; i--)
        {
            var effect = effects[i];
            effect.Tick(deltaTime);
            if (effect.IsPlaying)
                continue;
            effect.Dispose();
            effects.RemoveAt(i);
        }
    }

    protected override void OnShutdown()
    {
        foreach (var effect in effects)
            effect.Dispose();
        effects.Clear();
    }
}
