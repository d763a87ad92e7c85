using Engine.Drawing;
using Veyra.Config;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Stage.Avatar;

/// <summary>Shows distant characters, or those beyond the limit, with simpler meshes.</summary>
public sealed partial class BodyPartsMap
{
    const double LodInterval = 0.5;

    /// <summary>Factor for the distance limit of the current level of detail, so that characters don't switch repeatedly at it.</summary>
    const float Slack = 1.2f;

    /// <summary>The meshes of each part for the three levels of detail, by the name of each mesh.</summary>
    static Dictionary<string, string[]>? versions;

    AvatarLodConfig? lodConfig;
    double lodTime;

    /// <summary>Level of detail from 0 for all details to 2 for the fewest.</summary>
    int curLod;

    /// <summary>Returns the camera whose distance determines the level of detail, or null if there is none.</summary>
    internal static Func<Transform?> FindEye { get; set; } = static () => null;

    /// <summary>
    /// Sets whether the level of detail depends on the distance. If not, which is the default, the character is always shown in full
    /// detail.
    /// </summary>
    public async Task SetOpenLod(bool open) =>
        lodConfig = open ? await LoaderManager.LoadAssetAsync<AvatarLodConfig>("Config/AvatarLod/AvatarLodConfig.asset") : null;

    /// <summary>Updates the level of detail. Called in each frame, but only checks every half second.</summary>
    public void CheckLod(ulong netId)
    {
        if (lodConfig == null || Time.UnscaledNow - lodTime < LodInterval || FindEye().Alive() is not { } eye)
            return;
        lodTime = Time.UnscaledNow;
        var quality = Define.presetQuality;
        var distance = Vector3.Distance(eye.Position, Transform.Position);
        if (distance > lodConfig.GetLod1Distance(quality) * (curLod == 0 ? Slack : 1))
        {
            AvatarBodyPartsCenter.Remove(netId);
            SetLOD(distance > lodConfig.GetLod2Distance(quality) * (curLod == 1 ? Slack : 1) ? 2 : 1);
        }
        else
            SetLOD(AvatarBodyPartsCenter.SetLod0Avatar(netId, lodConfig.GetLod0MaxCount(quality)) ? 0 : 1);
    }

    public void SetLOD(int level)
    {
        var wasInFull = curLod == 0;
        curLod = level;
        foreach (var (type, piece) in PartObjMap)
            if (type != PartType.HairStyle && (type != PartType.Head || !HasFace))
                FitDetail(piece);
        foreach (var attached in attachMap.Values)
            FitDetail(attached);
        FitHair().Forget();
        if (!HasFace)
            return;
        ShapeHead().Forget();
        if (wasInFull != (curLod == 0))
            HidePart(-1);
    }

    /// <summary>Returns the names of a part's meshes for the three levels of detail, or null if the mesh has only one version.</summary>
    static string[]? VersionsOf(string mesh)
    {
        versions ??= ConfigLoader.AvatarPartMap.Values.Where(static part => part.lod1Model != "").DistinctBy(static part => part.model)
            .Select(static part => (string[])[part.model, part.lod1Model, part.lod2Model])
            .SelectMany(static all => all.Select(name => (name, all)))
            .ToDictionary(static version => version.name, static version => version.all);
        return versions.GetValueOrDefault(mesh);
    }

    void FitDetail(Engine.SceneObject piece)
    {
        if (piece.Get<MeshRenderer>() is { Mesh: { } mesh } renderer && VersionsOf(mesh.Name) is { } all && all[curLod] != mesh.Name)
            Change(renderer, mesh, all[curLod], all[^1]).Forget();
    }

    /// <summary>Replaces a mesh by its version for another level of detail. The clothes may have changed while it was loading.</summary>
    static async Task Change(MeshRenderer renderer, Mesh mesh, string other, string simplest)
    {
        if (await LoaderManager.LoadAssetAsync<Mesh>(other) is { } wanted && !renderer.IsDestroyed && renderer.Mesh == mesh)
            Show(renderer, wanted, simplest);
    }

    /// <summary>Shows a mesh. Its simplest version casts the shadow, in which nobody sees details.</summary>
    static void Show(MeshRenderer renderer, Mesh mesh, string? simplest)
    {
        renderer.Mesh = mesh;
        if (simplest != null && simplest != mesh.Name)
            FitShadow(renderer, mesh, simplest).Forget();
    }

    static async Task FitShadow(MeshRenderer renderer, Mesh mesh, string simplest)
    {
        if (await LoaderManager.LoadAssetAsync<Mesh>(simplest) is { } caster && renderer.Mesh == mesh)
            renderer.Caster = caster;
    }
}
