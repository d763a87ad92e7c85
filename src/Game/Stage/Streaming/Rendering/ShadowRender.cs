/*
 * Keeps a registry of shadow records and gives those near the player a shadow-only renderer from a
 * pool. Register and UnRegister maintain the registry, and on every third call Update measures the
 * distances and calls Show or Hide. If a mesh is still loading, Show puts the id on a waiting
 * list, and later Update calls finish it through TryDress. Hide returns the renderer to the pool.
 */
using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// <summary>
/// Casts the shadows of the streamed world with separate, invisible objects. The shadows therefore don't change with the level of detail.
/// Boxes cast the shadow of a box, other shapes that of their mesh.
/// </summary>
public static class ShadowRender
{
    /// <summary>
    /// Mesh is null for a box. Otherwise the caster holds one reference to it, which Hide gives
    /// back.
    /// </summary>
    sealed record Caster(MeshRenderer Renderer, WrapData<Mesh>? Mesh);

    static readonly Mesh cube = new(MeshBuilder.Box(Vector3.One, new Color32(255, 255, 255)), "shadow cube");
    static readonly Dictionary<long, ShadowInstance> usingRenderDatas = [];
    static readonly Dictionary<long, Caster> usingGameObjects = [];
    static readonly Stack<MeshRenderer> freeGameObjects = new();
    static readonly List<long> waiting = [];
    static Transform? parent;
    static int flag;

    public static void InitData()
    {
        // Counting from the current stock tops the pool up to 180 instead of adding 180 per call.
        for (var i = freeGameObjects.Count; i < 180; i++)
            freeGameObjects.Push(NewGameObject());
    }

    public static void Register(ShadowInstance shadow)
    {
        // Other types, such as SphereRender, are ignored, and TryAdd keeps the first record of an
        // instanceId.
        if (shadow.type is ShadowType.CubeRender or ShadowType.MeshRender)
            usingRenderDatas.TryAdd(shadow.instanceId, shadow);
    }

    public static void UnRegister(ShadowInstance shadow)
    {
        if (usingRenderDatas.Remove(shadow.instanceId))
            Hide(shadow.instanceId);
    }

    /// <summary>Updates the shadows around the player in every third frame.</summary>
    public static void Update()
    {
        // Runs backwards because RemoveAt shifts the later entries. An id hidden in the meantime
        // has no caster and is dropped.
        for (var i = waiting.Count - 1; i >= 0; i--)
            if (!usingGameObjects.TryGetValue(waiting[i], out var caster) || TryDress(caster))
                waiting.RemoveAt(i);
        flag = (flag + 1) % 3;
        if (flag != 0 || StreamingSceneManager.colliderRadiusSqr <= 0)
            return;
        var center = StreamingSceneManager.WorldColliderCenterPosition;
        foreach (var (id, shadow) in usingRenderDatas)
        {
            var away = shadow.matrix.Translation - center;
            // Only the horizontal distance counts. At 130 m with a maxRadiusSqr of 2500, 16900 -
            // 2500 = 14400 is still within a shadowRadiusSqr of 14400.
            if (away.X * away.X + away.Z * away.Z - shadow.maxRadiusSqr <= StreamingSceneManager.shadowRadiusSqr
                && !TakenOut.Numbers.Contains(shadow.number))
                Show(id, shadow);
            else
                Hide(id);
        }
    }

    internal static void Refresh(int number)
    {
        foreach (var (id, shadow) in usingRenderDatas)
            if (shadow.number == number && TakenOut.Numbers.Contains(number))
                Hide(id);
    }

    public static void Clear()
    {
        foreach (var id in usingGameObjects.Keys.ToArray())
            Hide(id);
        waiting.Clear();
    }

    static void Show(long id, ShadowInstance shadow)
    {
        if (usingGameObjects.ContainsKey(id))
            return;
        var renderer = freeGameObjects.TryPop(out var free) ? free : NewGameObject();
        EntityPool.DecomposeMatrixSafe(shadow.matrix, out var position, out var rotation, out var scale);
        var mesh = shadow.type == ShadowType.MeshRender ? StreamingSource.GetSceneMesh(shadow.meshGUID, 0) : null;
        mesh?.AddRef();
        if (mesh == null)
        {
            // The shared cube has to take on the box's own centre and size. With scale 2, size 3
            // and centre (0, 1, 0), it moves 2 along the rotated Y axis and gets scale 6.
            position = position + Vector3.Transform(shadow.center * scale, rotation);
            scale = scale * shadow.size;
        }
        renderer.Transform.SetLocalPose(position, rotation);
        renderer.Transform.LocalScale = scale;
        var caster = usingGameObjects[id] = new Caster(renderer, mesh);
        if (!TryDress(caster))
            waiting.Add(id);
    }

    static void Hide(long id)
    {
        if (!usingGameObjects.Remove(id, out var caster))
            return;
        caster.Mesh?.RemoveRef();
        caster.Renderer.Mesh = null;
        caster.Renderer.IsEnabled = false;
        freeGameObjects.Push(caster.Renderer);
    }

    static bool TryDress(Caster caster)
    {
        // The renderer stays disabled until its mesh has loaded. A box has nothing to wait for.
        if (caster.Mesh is { IsDone: false })
            return false;
        caster.Renderer.Mesh = caster.Mesh == null ? cube : caster.Mesh.GetValue();
        caster.Renderer.IsEnabled = true;
        return true;
    }

    static MeshRenderer NewGameObject()
    {
        if (parent.Alive() == null)
            parent = new SceneObject("[CubeShadowGameObject]").Transform;
        var renderer = new SceneObject("Cube", parent).Add<MeshRenderer>();
        renderer.Shadows = ShadowMode.Only;
        renderer.IsEnabled = false;
        return renderer;
    }
}
