using Engine.Assets;
using Veyra.Base.Authored;

namespace Veyra.World.Animation;

/// <summary>How fast the weights of animation layers change: the share of the remaining difference per sixtieth of a second.</summary>
public sealed class AnimLayerWeightConfig : DataAsset
{
    public float defaultInterpolationSpeed = 0.4f;
    public List<AnimLayerConfig> layerConfigs = [];

    public float SpeedOf(AnimLayers layer) => SpeedOf(layer, defaultInterpolationSpeed);

    public float SpeedOf(AnimLayers layer, float otherwise)
    {
        foreach (var config in layerConfigs)
            if (config.layer == layer)
                return config.interpolationSpeed;
        return otherwise;
    }

    public sealed class AnimLayerConfig
    {
        public AnimLayers layer;
        public float interpolationSpeed = 0.4f;
    }
}
