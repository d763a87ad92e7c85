namespace Veyra.World.Entities;

/// Whether the server knows an entity.
public enum EntitySyncType { LocalEntity, NetEntity }
