namespace Veyra.Stage.Entities;

/// <summary>Whether an entity only exists in this client or also on the server.</summary>
public enum EntitySyncType { LocalEntity, NetEntity }
