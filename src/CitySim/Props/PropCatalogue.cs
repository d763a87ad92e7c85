using Engine.Assets;

namespace CitySim.Props;

/// <summary>All kinds of breakable objects in the streets. Made by the content builder.</summary>
public sealed class PropCatalogue : DataAsset
{
    public const string Path = "City/Props.asset";

    public PropKind[] Kinds { get; private set; } = [];
}
