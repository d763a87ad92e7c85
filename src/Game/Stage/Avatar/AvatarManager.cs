using System.Numerics;
using Engine.Assets;
using Engine.Drawing;
using Veyra.Config;
using SceneObject = Engine.SceneObject;

namespace Veyra.Stage.Avatar;

/// <summary>
/// Takes portraits of players and stores them as files by account. They are taken one at a time, far above the city. If an account's
/// appearance changes repeatedly, only the newest one is used.
/// </summary>
public sealed class AvatarManager : BaseManager<AvatarManager>
{
    const string ToolPath = "Prefab/CreateRole/RoleHeadIconPrefab.prefab";
    const int Size = 256;

    /// <summary>Distance in metres between the camera and the face.</summary>
    const float Distance = .86f;

    /// <summary>Height in metres of the camera above the head joint.</summary>
    const float Above = .125f;

    static readonly Vector3 toolPlace = new(0, 5000, 0);

    readonly Dictionary<ulong, int[]> waiting = [], taken = [];
    SceneObject? tool;
    bool isTaking;

    static string Folder => Path.Combine(DataFolder.Path, "Avatar");

    /// <summary>
    /// Takes a portrait, unless the appearance hasn't changed since the last one. The appearance is given as a list of part IDs.
    /// </summary>
    public static void TryTakeAvatar(ulong account, IEnumerable<int> look)
    {
        if (p_instance is not { } manager)
            return;
        manager.waiting[account] = [.. look.Order()];
        if (!manager.isTaking)
            manager.TakeAll().Forget();
    }

    /// <summary>Returns the portrait of an account, or null if there is none. The caller owns the texture.</summary>
    public static async Task<Texture?> GetAvatar(ulong account)
    {
        var file = FileOf(account);
        var picture = await Task.Run(() => File.Exists(file) ? Picture.Load(file) : null);
        if (picture == null)
            return null;
        var texture = new Texture(picture.Width, picture.Height, file);
        texture.Write(0, 0, picture.Width, picture.Height, picture.Pixels);
        return texture;
    }

    protected override void OnShutdown() => tool.Alive()?.Destroy();

    static string FileOf(ulong account) => Path.Combine(Folder, $"{account}.png");

    async Task TakeAll()
    {
        isTaking = true;
        try
        {
            while (waiting.Count > 0)
            {
                var (account, look) = waiting.First();
                waiting.Remove(account);
                if (taken.TryGetValue(account, out var last) && last.AsSpan().SequenceEqual(look) || await Take(look) is not { } picture)
                    continue;
                await Task.Run(() => Save(picture, FileOf(account)));
                taken[account] = look;
                EventManager.SendEvent(AvatarEvents.HeadIconTaken, account);
            }
        }
        finally
        {
            isTaking = false;
        }
    }

    /// <summary>Saves the portrait under another name first, so that an interrupted save doesn't damage the previous one.</summary>
    static void Save(Picture picture, string file)
    {
        var draft = Path.ChangeExtension(file, ".new.png");
        picture.Save(draft);
        File.Move(draft, file, overwrite: true);
    }

    async Task<Picture?> Take(int[] look)
    {
        tool = tool.Alive() ?? await LoaderManager.InstantiateAsync(ToolPath, toolPlace, Quaternion.Identity, Vector3.One, null);
        if (tool.Alive()?.Transform is not { } stage || stage.Find("HeadIconCamera")?.Object.Get<Camera>() is not { } camera)
            return null;
        var isWoman = look.Any(static part => ConfigLoader.AvatarPartMap.GetValueOrDefault(part)?.gender == 2);
        var body = stage.Find($"PlayerPrefab/{(isWoman ? "Model_Female" : "Model_Male")}")!.Object;
        body.IsActive = true;
        var parts = body.GetOrAdd<BodyPartsMap>();
        parts.SetGender(isWoman ? ConfigEnum.Gender.Female : ConfigEnum.Gender.Male);
        using var target = new RenderTarget(Size, Size, "head icon");
        try
        {
            await parts.ApplyPartList([.. look.Where(ConfigLoader.AvatarPartMap.ContainsKey)
                .Select(static part => (ConfigLoader.AvatarPartMap[part].partType, part))]);
            var face = body.Transform.FindDeep("Head")!.Position + new Vector3(0, Above, 0);
            camera.Transform.Position = face + new Vector3(.1f, 0, Distance);
            camera.Transform.LookAt(face);
            (camera.Target, camera.Light, camera.IsEnabled) = (target, Daylight.Studio, true);
            // The camera renders at the end of this frame.
            await Frame.Next();
            await Frame.Next();
            return camera.IsDestroyed ? null : Graphics.Read(target);
        }
        finally
        {
            if (!camera.IsDestroyed)
                (camera.Target, camera.IsEnabled, body.IsActive) = (null, false, false);
        }
    }
}
