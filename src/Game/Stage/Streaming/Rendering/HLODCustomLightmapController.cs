using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// Gives the mesh of its object soft light from a texture. Until it has all that it needs, it tries again every second.
public sealed class HLODCustomLightmapController : Behaviour
{
    const float Pause = 1;

    public bool enableCustomLightmap;
    public Texture? customLightmapTexture;
    public Texture? customLightmapDirTexture;

    /// Where the textures come from; kept for those who bake them.
    public string customLightmapTexPath = "";
    public string customLightmapDirTexPath = "";

    public Vector2 customLightmapTiling = Vector2.One;
    public Vector2 customLightmapOffset;
    public int customLightmapIndex = -1;

    MeshRenderer? meshRenderer;
    bool activeLightMap;
    float delayTime = Pause;

    public void SetEnableCustomLightmap(bool value)
    {
        enableCustomLightmap = value;
        UpdateLightmapProperties();
    }

    public void SetCustomLightmapTexture(Texture? value)
    {
        customLightmapTexture = value;
        UpdateLightmapProperties();
    }

    public void SetCustomLightmapDirTexture(Texture? value)
    {
        customLightmapDirTexture = value;
        UpdateLightmapProperties();
    }

    public void SetCustomLightmapTiling(Vector2 value)
    {
        customLightmapTiling = value;
        UpdateLightmapProperties();
    }

    public void SetCustomLightmapOffset(Vector2 value)
    {
        customLightmapOffset = value;
        UpdateLightmapProperties();
    }

    /// Only remembers them.
    public void SetLightmapData(bool enable, string texPath, string dirTexPath, Vector2 tiling, Vector2 offset, int index)
    {
        enableCustomLightmap = enable;
        customLightmapTexPath = texPath;
        customLightmapDirTexPath = dirTexPath;
        customLightmapTiling = tiling;
        customLightmapOffset = offset;
        customLightmapIndex = index;
    }

    /// With what is known: scenes have no light maps of their own.
    public void GetAndSetCurrentLightmapData() => UpdateLightmapProperties();

    /// For this object alone, whoever else uses its materials.
    public void UpdateLightmapProperties()
    {
        if ((meshRenderer = meshRenderer.Alive() ?? Get<MeshRenderer>()) is not { } renderer || !IsComplete)
            return;
        Write(renderer.Values ??= new PropertyValues());
        activeLightMap = true;
    }

    /// For all that have this material.
    public void UpdateLightmapPropertiesByMaterial(Material? material)
    {
        if (material != null && IsComplete)
            Write(material.Values);
    }

    protected override void OnEnable() => Wait();

    protected override void OnDisable() => Wait();

    /// Others may still write to the renderer when it starts, so it applies once more a second later.
    protected override void Start()
    {
        UpdateLightmapProperties();
        Wait();
    }

    protected override void Update()
    {
        if (activeLightMap || (delayTime -= Time.Delta) > 0)
            return;
        delayTime = Pause;
        UpdateLightmapProperties();
    }

    bool IsComplete => !enableCustomLightmap || customLightmapTexture != null && customLightmapDirTexture != null;

    void Wait()
    {
        activeLightMap = false;
        delayTime = Pause;
    }

    void Write(PropertyValues values)
    {
        if (enableCustomLightmap)
            values.SetLightMap(customLightmapTexture!, customLightmapDirTexture, customLightmapTiling, customLightmapOffset);
        else
            values.Set(Property.HasLightMap, 0);
    }
}
