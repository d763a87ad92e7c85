using Engine.Assets;

namespace CitySim.Props;

/// All that can break in the streets, as content made it.
public sealed class PropCatalogue : DataAsset
{
    public const string Path = "City/Props.asset";

    public PropKind[] Kinds { get; private set; } = [];
}
