using Engine.Assets;

namespace Engine;

/// <summary>Defines the names of the layers and which of them don't collide, as written in the content.</summary>
public sealed class LayerTable : DataAsset
{
    Dictionary<string, Layer> layers = [];

    sealed class Layer
    {
        public int Number = -1;

        /// <summary>Names of the layers with which this one doesn't collide.</summary>
        public string[] Passes = [];
    }

    public void Define()
    {
        foreach (var (name, layer) in layers)
            Layers.Define(layer.Number, name);
        foreach (var (name, layer) in layers)
            Layers.Define(layer.Number, name, Layers.CollidingWith(layer.Number) & ~Layers.Mask(layer.Passes));
    }
}
