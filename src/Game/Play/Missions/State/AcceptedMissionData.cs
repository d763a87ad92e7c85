namespace Veyra.Play.Missions;

/// <summary>A mission that the player has begun, and his place in it.</summary>
public sealed record AcceptedMissionData(uint UniqueId, int MainMissionId, string MissionCfgGuid, int TeamIndex, int MemberIndex);
