using Veyra.Protocol;

namespace Veyra.World.Npcs;

/// <summary>Makes the NPCs within earshot flinch at the local player's shots. Armed ones, and those who are busy, don't.</summary>
static class ShotFright
{
    /// <summary>Distance in metres within which NPCs see who has fired.</summary>
    const float Sight = 20;

    internal static void Startle(Vector3 muzzle)
    {
        foreach (var npc in MonsterManager.MonsterMap.Values)
        {
            if (npc.Alive() == null || npc.GunFightComp != null
                || npc is not { IsInit: true, IsHumanoid: true, SyncStateComp.CurrentState: NpcSyncState.WeakControl })
                continue;
            var way = muzzle - npc.Transform.Position;
            var distance = way.Length();
            if (distance < PeopleRules.Earshot && npc.SyncStateComp.TryChangeToFastReflexSubState(
                distance < Sight && Vector3.Dot(way, npc.Transform.Forward) > distance / 2
                    ? FastReflexType.WitnessGunshot : FastReflexType.HearGunshot, DataManager.PlayerEntityId))
                npc.FsmComp.ChangeState<HumanStandFreakOutSubState>();
        }
    }
}
