namespace Veyra.Gameplay.Modules.BigWorld;

/// Whether the server knows an entity.
public enum EntitySyncType { LocalEntity, NetEntity }
