/*
 * Gives access to one shared cache per asset type. A request returns a WrapData at once, while the
 * asset may still be loading; callers take a reference with AddRef and give it back with
 * RemoveRef. Update has to run regularly to release what is no longer used, and Dispose drops
 * everything.
 */
using Engine.Assets;
using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// <summary>Loads the assets of the streamed world, each only once.</summary>
public static class StreamingSource
{
    static readonly SourceWrap<Mesh> meshWrap = new();
    static readonly SourceWrap<Material> materialWrap = new();
    static readonly SourceWrap<DataAsset> scriptObjectWrap = new();
    static readonly SourceWrap<Template> prefabWrap = new();
    static readonly SourceWrap<Texture> texture2DWrap = new();

    /// <summary>Cached addresses of the current scene's meshes and materials.</summary>
    static readonly Dictionary<(string Folder, string Name), string> paths = [];

    /// <summary>
    /// Runs once before the first use of the class, so TileLoader is registered before a tile is
    /// requested here.
    /// </summary>
    static StreamingSource() => AssetLoaders.Add(new TileLoader());

    internal static LogStr StreamingSourceLog => MLog.Module(nameof(StreamingSource));

    public static WrapData<Mesh> GetMesh(string path, uint priority) => meshWrap.Get(path, priority);

    public static WrapData<Material> GetMaterial(string path, uint priority) => materialWrap.Get(path, priority);

    public static WrapData<DataAsset> GetScriptObject(string path, uint priority) => scriptObjectWrap.Get(path, priority);

    public static WrapData<Template> GetPrefab(string path, uint priority) => prefabWrap.Get(path, priority);

    public static WrapData<Texture> GetLightMapTex(string path, uint priority) => texture2DWrap.Get(path, priority);

    /// <summary>Returns a mesh by its name in the current scene.</summary>
    internal static WrapData<Mesh> GetSceneMesh(string name, uint priority) => GetMesh(PathOf("Mesh", name, ".asset"), priority);

    /// <summary>
    /// The flag selects the folder; the name and ending stay the same. The material always gets
    /// priority 0.
    /// </summary>
    internal static WrapData<Material> GetSceneMaterial(string name, bool isDefault) =>
        GetMaterial(PathOf(isDefault ? "Material" : "TextureArray_ASTC_Material", name, ".mat"), 0);

    public static int GetMeshLoadingCount(uint priority) => meshWrap.GetLoadingCount(priority);

    public static int GetMeshLoadingCount(ReadOnlySpan<uint> priorities) => meshWrap.GetLoadingCount(priorities);

    /// <summary>
    /// With a sourceReleaseTime of 1, an asset freed at 10.0 s goes in the first update after 11.0
    /// s.
    /// </summary>
    public static void Update()
    {
        meshWrap.Update();
        materialWrap.Update();
        scriptObjectWrap.Update();
        prefabWrap.Update();
        texture2DWrap.Update();
    }

    /// <summary>
    /// Destroys assets even if references remain, so holders must not rely on their WrapData
    /// afterwards.
    /// </summary>
    public static void Dispose()
    {
        meshWrap.Dispose();
        materialWrap.Dispose();
        scriptObjectWrap.Dispose();
        prefabWrap.Dispose();
        texture2DWrap.Dispose();
        paths.Clear();
    }

    /// <summary>Writes all loaded assets and their reference counts to the log.</summary>
    public static void Print()
    {
        meshWrap.Print();
        materialWrap.Print();
        scriptObjectWrap.Print();
        prefabWrap.Print();
        texture2DWrap.Print();
    }

    /// <summary>
    /// The key contains neither scene nor ending. Cached addresses therefore hold only while
    /// curSceneFilePath stays the same, and each folder must keep to one ending.
    /// </summary>
    static string PathOf(string folder, string name, string ending) =>
        paths.TryGetValue((folder, name), out var path) ? path
        : paths[(folder, name)] = $"{StreamingSceneManager.curSceneFilePath}/{folder}/{name}{ending}";
}
