/*
 * Single entry point for the shared assets of the streamed world, with one SourceWrap for each
 * kind of asset. Callers get a WrapData at once, while the load goes on, and must call AddRef on
 * it in the same frame to keep it. StreamingSceneManager calls Update to let unused assets go, and
 * Dispose when it clears the scene. The methods that take a scene name build the address from the
 * folder of the open scene.
 */
using Engine;
using Engine.Assets;
using Engine.Drawing;
using Veyra.MLogRuntime;

namespace Veyra.WorldScene;

/// What the blocks and renderers of the streamed world load, each asset once.
public static class StreamingSource
{
    static readonly SourceWrap<Mesh> m_meshWrap = new();
    static readonly SourceWrap<Material> m_materialWrap = new();
    static readonly SourceWrap<DataAsset> m_scriptObjectWrap = new();
    static readonly SourceWrap<Template> m_prefabWrap = new();
    static readonly SourceWrap<Texture> m_texture2DWrap = new();

    /// Addresses of the open scene's meshes and materials, so that none is put together twice.
    static readonly Dictionary<(string Folder, string Name), string> paths = [];

    internal static LogStr StreamingSourceLog => MLog.Module(nameof(StreamingSource));

    public static WrapData<Mesh> GetMesh(string path, uint priority) => m_meshWrap.Get(path, priority);

    public static WrapData<Material> GetMaterial(string path, uint priority) => m_materialWrap.Get(path, priority);

    /// <summary>
    /// If no file exists at the address, the wrapper is done at once and stays empty, without a
    /// load.
    /// </summary>
    public static WrapData<DataAsset> GetScriptObject(string path, uint priority) => m_scriptObjectWrap.Get(path, priority);

    public static WrapData<Template> GetPrefab(string path, uint priority) => m_prefabWrap.Get(path, priority);

    public static WrapData<Texture> GetLightMapTex(string path, uint priority) => m_texture2DWrap.Get(path, priority);

    /// By its name in the open scene.
    internal static WrapData<Mesh> GetSceneMesh(string name, uint priority) => GetMesh(PathOf("Mesh", name, ".asset"), priority);

    /// <summary>
    /// The flag picks the folder, so the same name can stand for two different materials.
    /// </summary>
    internal static WrapData<Material> GetSceneMaterial(string name, bool isDefault) => GetMaterial(PathOf(isDefault ? "Material" : "TextureArray_ASTC_Material", name, ".mat"), 0);

    public static int GetMeshLoadingCount(uint priority) => m_meshWrap.GetLoadingCount(priority);

    public static int GetMeshLoadingCount(ReadOnlySpan<uint> priorities) => m_meshWrap.GetLoadingCount(priorities);

    public static void Update()
    {
        m_meshWrap.Update();
        m_materialWrap.Update();
        m_scriptObjectWrap.Update();
        m_prefabWrap.Update();
        m_texture2DWrap.Update();
    }

    public static void Dispose()
    {
        m_meshWrap.Dispose();
        m_materialWrap.Dispose();
        m_scriptObjectWrap.Dispose();
        m_prefabWrap.Dispose();
        m_texture2DWrap.Dispose();
        // The keys don't contain the scene, so an address left over would lead the next scene into
        // the folder of the old one.
        paths.Clear();
    }

    /// Writes into the log what is held, and how often.
    public static void Print()
    {
        m_meshWrap.Print();
        m_materialWrap.Print();
        m_scriptObjectWrap.Print();
        m_prefabWrap.Print();
        m_texture2DWrap.Print();
    }

    /// <summary>
    /// Needs an open scene, whose folder is put in front: "wall" in "Mesh" of "Scene/Town" becomes
    /// "Scene/Town/Mesh/wall.asset". The ending isn't part of the key, which works because each
    /// folder is used with one ending only.
    /// </summary>
    static string PathOf(string folder, string name, string ending) =>
        paths.TryGetValue((folder, name), out var path) ? path : paths[(folder, name)] = $"{StreamingSceneManager.curSceneFilePath}/{folder}/{name}{ending}";
}
