namespace Veyra.Play.Missions;

/// A mission that he plays, and his place in it.
public sealed record AcceptedMissionData(uint UniqueId, int MainMissionId, string MissionCfgGuid, int TeamIndex, int MemberIndex);
