using Veyra.Protocol;

namespace Veyra.World.Npcs;

/// <summary>Lets NPCs notice the local player's shots.</summary>
static class ShotFright
{
    /// <summary>Distance in metres within which NPCs notice a bullet that strikes the ground or a wall.</summary>
    const float Beside = 1.75f;

    /// <summary>Minimum seconds between two reports of such bullets.</summary>
    const double Pause = 0.25;

    static double reportedAt = double.NegativeInfinity;

    /// <summary>Distance in metres within which NPCs see who has fired.</summary>
    const float Sight = 20;

    /// <summary>Makes the NPCs within earshot flinch. Armed ones, and those who are busy, don't.</summary>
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

    /// <summary>Tells the server which NPCs a bullet has just missed. They notice it even if the gun has a silencer.</summary>
    internal static void Miss(Vector3 place)
    {
        if (Time.Now - reportedAt < Pause)
            return;
        foreach (var npc in MonsterManager.MonsterMap.Values)
            if (npc.Alive() is { IsInit: true, IsHumanoid: true, IsDead: false }
                && ((npc.Transform.Position - place) with { Y = 0 }).Length() < Beside)
            {
                reportedAt = Time.Now;
                NetCmd.UploadAmbientData(new UploadAmbientDataReq
                    { ReqEntity = npc.NetId, DataType = AmbientDataType.BulletHitNearby, EntityIdList = { DataManager.PlayerEntityId } });
            }
    }
}
