/*
 * Keeps a target weight for each layer that is still moving and brings the LayerPlayer's weights
 * closer to it in every OnUpdate. SetLayerWeight only records a target, while ForceSetLayerWeight
 * writes the weight at once and drops the target, which would otherwise pull it away again. OnAdd
 * must have run before the layers are used, because it fetches the LayerPlayer. The speeds come
 * from a config that loads in the background.
 */
using System.Numerics;
using Engine;
using Engine.Animation;
using Veyra.Framework.Lib;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Lib;

namespace Veyra.Gameplay.Modules.BigWorld;

/// Plays animations on the body of its entity and eases the weights of its layers.
public abstract class AnimationComp : Comp, IUpdate
{
    /// Factors are given for frames of this length.
    const float FrameLength = 1 / 60f;

    /// <summary>
    /// Shared by the components whose own config isn't loaded, so it must not be changed through
    /// one of them.
    /// </summary>
    static readonly AnimLayerWeightConfig standard = new();

    readonly Dictionary<AnimLayers, float> _targetLayerWeight = [];
    readonly List<AnimLayers> _removeTargetList = [];
    AnimLayerWeightConfig _config = standard;

    public new NetEntity? Owner { get; private set; }

    public LayerPlayer LayerPlayer { get; private set; } = null!;

    /// The weight moves there over the next frames.
    public void SetLayerWeight(AnimLayers layer, float weight) => _targetLayerWeight[layer] = weight;

    public void ForceSetLayerWeight(AnimLayers layer, float weight)
    {
        _targetLayerWeight.Remove(layer);
        LayerPlayer.Layer((int)layer).Weight = weight;
    }

    public float GetLayerWeight(AnimLayers layer) => LayerPlayer.Layer((int)layer).Weight;

    public void Stop(AnimLayers layer) => LayerPlayer.Layer((int)layer).Stop();

    /// <summary>
    /// Stops the animations but not the easing: OnUpdate doesn't look at the speed, so weights
    /// still move while paused.
    /// </summary>
    public void Pause() => LayerPlayer.Speed = 0;

    public void Resume() => LayerPlayer.Speed = 1;

    public virtual void OnUpdate(float deltaTime)
    {
        if (_targetLayerWeight.Count == 0)
            return;
        foreach (var (layer, target) in _targetLayerWeight)
        {
            var weight = Ease(GetLayerWeight(layer), target, _config.SpeedOf(layer), deltaTime);
            // Easing covers a share of the remaining distance and would hardly ever arrive
            // exactly. Within 0.01 the weight therefore jumps to the target, and the layer needs
            // no further updates.
            if (Math.Abs(weight - target) < 0.01f)
            {
                weight = target;
                _removeTargetList.Add(layer);
            }
            LayerPlayer.Layer((int)layer).Weight = weight;
        }
        // Finished targets are removed after the loop, so that the dictionary isn't changed while
        // it is enumerated.
        foreach (var layer in _removeTargetList)
            _targetLayerWeight.Remove(layer);
        _removeTargetList.Clear();
    }

    /// Goes this share of the way in each sixtieth of a second, whatever the frames' length.
    public static float Ease(float value, float target, float share, float deltaTime) =>
        value + (target - value) * (1 - MathF.Pow(1 - Math.Clamp(share, 0, 1), deltaTime / FrameLength));

    protected override void OnAdd(ICompOwner owner)
    {
        Owner = owner as NetEntity;
        // The owner has to be a NetEntity; for another one the cast gives null and this line
        // throws.
        LayerPlayer = Owner!.Object.GetOrAdd<LayerPlayer>();
        // Isn't awaited, so the first frames may ease with the standard speeds.
        LoadConfig().Forget();
    }

    protected override void OnClear()
    {
        Owner = null;
        _config = standard;
        _targetLayerWeight.Clear();
    }

    async Task LoadConfig()
    {
        if (ConfigLoader.SingleAssetMap.TryGetValue((int)ConfigEnum.SingleAssetType.CharacterAnimancerConfig, out var row))
            _config = await LoaderManager.LoadAssetAsync<AnimLayerWeightConfig>(row.path) ?? standard;
    }
}
