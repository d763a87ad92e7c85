using Engine.Assets;
using Veyra.Base.Authored;

namespace Veyra.World.Animation;

/// How fast layers fade in and out: the share of the way that they go in a sixtieth of a second.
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
