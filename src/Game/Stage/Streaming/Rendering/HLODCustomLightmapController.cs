using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// <summary>Applies a light map to the mesh of its object. Tries again every second until everything is loaded.</summary>
public sealed class HLODCustomLightmapController : Behaviour
{
    const float Pause = 1;

    public bool enableCustomLightmap;
    public Texture? customLightmapTexture;
    public Texture? customLightmapDirTexture;

    /// <summary>Paths of the textures, stored for the baking tools.</summary>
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

    /// <summary>Stores the values without applying them.</summary>
    public void SetLightmapData(bool enable, string texPath, string dirTexPath, Vector2 tiling, Vector2 offset, int index)
    {
        enableCustomLightmap = enable;
        customLightmapTexPath = texPath;
        customLightmapDirTexPath = dirTexPath;
        customLightmapTiling = tiling;
        customLightmapOffset = offset;
        customLightmapIndex = index;
    }

    /// <summary>Applies the stored values, because scenes have no light maps of their own.</summary>
    public void GetAndSetCurrentLightmapData() => UpdateLightmapProperties();

    /// <summary>Applies the light map to this object only, even if others use the same materials.</summary>
    public void UpdateLightmapProperties()
    {
        if ((meshRenderer = meshRenderer.Alive() ?? Get<MeshRenderer>()) is not { } renderer || !IsComplete)
            return;
        Write(renderer.Values ??= new PropertyValues());
        activeLightMap = true;
    }

    /// <summary>Applies the light map to all objects with this material.</summary>
    public void UpdateLightmapPropertiesByMaterial(Material? material)
    {
        if (material != null && IsComplete)
            Write(material.Values);
    }

    protected override void OnEnable() => Wait();

    protected override void OnDisable() => Wait();

    /// <summary>The light map is applied again after a second, because other components may change the renderer at startup.</summary>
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
