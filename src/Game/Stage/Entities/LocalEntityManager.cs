using System.Diagnostics.CodeAnalysis;
using Engine.Drawing;

namespace Veyra.Stage.Entities;

/// <summary>Manages and updates the entities that only exist in this client.</summary>
public sealed class LocalEntityManager : BaseManager<LocalEntityManager>
{
    static readonly List<ulong> waitRemoveList = [];
    static ulong localGenerateId;

    Transform home = null!;

    public static Dictionary<ulong, LocalEntity> Entities { get; } = new(100);

    /// <summary>Adds an entity. It receives an ID if it has none. Returns false if the ID is already in use.</summary>
    public static bool Register(LocalEntity entity)
    {
        if (entity.LocalId == 0)
            entity.SetLocalId(++localGenerateId);
        return Entities.TryAdd(entity.LocalId, entity);
    }

    /// <summary>Removes an entity at the end of the frame, so that this can be called while entities are being updated.</summary>
    public static void Unregister(ulong localId) => waitRemoveList.Add(localId);

    /// <summary>Removes an entity at once.</summary>
    public static bool RealUnregister(ulong localId)
    {
        if (!Entities.Remove(localId, out var entity))
            return false;
        entity.Dispose();
        return true;
    }

    public static LocalEntity? Query(ulong id) => Entities.GetValueOrDefault(id);

    public static bool TryQuery<T>(ulong id, [NotNullWhen(true)] out T? entity) where T : LocalEntity => (entity = Query(id) as T) != null;

    /// <summary>Creates a projectile that faces in the same direction as its owner. Returns null if that fails.</summary>
    public static async Task<LocalEntity?> SpawnProjectile(ProjectileData projectileData, Vector3 position, NetEntity owner)
    {
        const float size = 0.2f;
        var body = projectileData.Template == "" ? new SceneObject("projectile")
            : await LoaderManager.InstantiateAsync(projectileData.Template);
        if (body == null || p_instance is not { } manager)
            return null;
        if (projectileData.Template == "")
            body.Add<MeshRenderer>().Mesh = new Mesh(MeshBuilder.Box(new Vector3(size), Color32.Rgb(0xC8C8C8)), "projectile");
        var entity = body.GetOrAdd<LocalEntity>();
        if (!Register(entity))
        {
            body.Destroy();
            return null;
        }
        body.Name = $"Projectile_{entity.LocalId}";
        body.Layer = Layers.Find("Weapon");
        body.Transform.SetParent(manager.home, keepWorldPose: false);
        body.Transform.Position = position;
        body.Transform.LookAt(position + owner.Transform.Forward);
        entity.OwnerNetId = owner.NetId;
        entity.Init(projectileData).Forget();
        return entity;
    }

    protected override Task OnInit()
    {
        home = new SceneObject("[LocalEntityManager]").Transform;
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        foreach (var entity in Entities.Values)
            entity.Tick(deltaTime);
    }

    protected override void OnFixedUpdate()
    {
        foreach (var entity in Entities.Values)
            entity.FixedTick();
    }

    protected override void OnLateFixedUpdate()
    {
        foreach (var entity in Entities.Values)
            entity.LateFixedTick();
    }

    protected override void OnLateUpdate()
    {
        foreach (var entity in Entities.Values)
            entity.LateTick();
        foreach (var id in waitRemoveList)
            RealUnregister(id);
        waitRemoveList.Clear();
    }
}
