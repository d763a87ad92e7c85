using Engine.Assets;

namespace Engine;

/// Names the layers of the content and says which of them pass through each other.
public sealed class LayerTable : DataAsset
{
    Dictionary<string, Layer> layers = [];

    sealed class Layer
    {
        public int Number = -1;

        /// All others collide.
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
