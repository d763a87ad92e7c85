using Veyra.Protocol;

namespace Veyra.Stage.Streaming;

/// The same place may be a battlefield in a dungeon.
public sealed class CityGunFreeZone : GunFreeZone
{
    protected override bool CheckAccessable() => SceneManager.UniverseType != SceneTypeEnumProto.Dungeon;
}
