using Veyra.Protocol;

namespace Veyra.Stage.Streaming;

/// <summary>A gun-free zone that has no effect in matches, where the same place may be a battlefield.</summary>
public sealed class CityGunFreeZone : GunFreeZone
{
    protected override bool CheckAccessable() => SceneManager.UniverseType != SceneTypeEnumProto.Dungeon;
}
