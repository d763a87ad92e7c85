using Veyra.Gameplay.Manager;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.BigWorld;

/// The same place may be a battlefield in a dungeon.
public sealed class CityGunFreeZone : GunFreeZone
{
    protected override bool CheckAccessable() => SceneManager.UniverseType != SceneTypeEnumProto.Dungeon;
}
