namespace Veyra.Stage.Entities;

/// Whether the server knows an entity.
public enum EntitySyncType { LocalEntity, NetEntity }
