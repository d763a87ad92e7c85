using System.Numerics;
using Engine.Animation;
using Engine.Assets;
using Engine.Cameras;
using Engine.Drawing;
using Veyra.Config;
using Gender = Veyra.Config.ConfigEnum.Gender;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;
using SceneObject = Engine.SceneObject;

namespace Veyra.Play.Start;

/// <summary>
/// The set on which a new role is created, with a male and a female model. It is high above the city and has its own light.
/// </summary>
sealed class RoleStage
{
    const string SetPath = "Prefab/CreateRole/CreateRole.prefab", ManPath = "Prefab/Character/Base/Timeline_Player_Male.prefab",
        WomanPath = "Prefab/Character/Base/Timeline_Player_FeMale.prefab";

    /// <summary>Width of the pass photo in pixels.</summary>
    const int PhotoWidth = 324;

    /// <summary>Height of the pass photo in pixels.</summary>
    const int PhotoHeight = 308;
    /// <summary>Distance in metres between the camera and the face for the pass photo.</summary>
    const float PhotoDistance = 1.15f;

    /// <summary>
    /// Gestures with which the character shows a new part, by slot. Parts of the face have none, because the face must keep still.
    /// </summary>
    static readonly Dictionary<PartType, string> gestures = new()
    {
        [PartType.Top] = "LookDown", [PartType.Bottom] = "LookDown", [PartType.Shoes] = "LookDown", [PartType.HairStyle] = "ShowHead",
        [PartType.Headwear] = "ShowHead", [PartType.Glasses] = "ShowHead",
    };

    readonly Dictionary<string, Transition?> moves = [];
    readonly List<AssetHandle> loaded = [];
    LoadedParts? choices;
    SceneObject set = null!, man = null!, woman = null!;
    VirtualCamera? rest;
    TimelinePlayer? director;
    RenderTarget? photo;
    Action? giveBack;
    Gender wanted;
    float womanBelowMan;
    PlayState? gesture;
    bool isChanging, isClosed, isAimedAtWoman;

    internal RoleCreateScheduler Scheduler { get; private set; } = null!;

    /// <summary>The role that is being created.</summary>
    internal BodyPartsMap Player { get; private set; } = null!;

    internal async Task Open()
    {
        var templates = await Task.WhenAll(Load(ManPath), Load(WomanPath), Load(SetPath));
        if (isClosed)
            return;
        (man, woman, set) = (templates[0].Instantiate(), templates[1].Instantiate(), templates[2].Instantiate());
        Scheduler = set.Get<RoleCreateScheduler>() ?? throw new InvalidDataException($"{SetPath} has no {nameof(RoleCreateScheduler)}.");
        var holder = Scheduler.playerTrans ?? throw new InvalidDataException($"{SetPath} has no parent for the player's model.");
        var standIn = holder.Children[0];
        standIn.SetParent(set.Transform);
        foreach (var (body, stance) in new[]
            { (man, Scheduler.clothEditAnimatorController_male), (woman, Scheduler.clothEditAnimatorController_female) })
        {
            body.Transform.SetPose(set.Transform.Position, set.Transform.Rotation);
            body.IsActive = false;
            if (stance != null)
                body.Get<LayerPlayer>()?.Play(stance);
        }
        Player = holder.Object.Get<BodyPartsMap>() ?? throw new InvalidDataException($"{SetPath} has no {nameof(BodyPartsMap)}.");
        rest = new SceneObject("Rest", set.Transform).Add<VirtualCamera>();
        Film();
        wanted = Rand.EvaluateInt(2) == 1 ? Gender.Female : Gender.Male;
        womanBelowMan = HeightOf(man) - HeightOf(woman);
        Player.SetRandomName();
        await Player.SetOpenLod(false);
        await ChangeGender();
        foreach (var name in gestures.Values.Distinct())
            moves[name] = await LoaderManager.LoadAssetAsync<Transition>($"Animation/Transitions/Player/{name}.asset");
        choices = new LoadedParts(ConfigLoader.AvatarPartMap.Values.Where(static part => part.playerReplaceable));
    }

    /// <summary>Removes the set, and gives the camera back its former settings.</summary>
    internal void Close()
    {
        if (isClosed)
            return;
        isClosed = true;
        giveBack?.Invoke();
        foreach (var made in new[] { set, man, woman })
            made.Alive()?.Destroy();
        photo?.Dispose();
        foreach (var handle in loaded)
            handle.Release();
        loaded.Clear();
        choices?.Release();
    }

    /// <summary>Plays a cut scene. Returns at once if it is missing. The player can skip it after half a second.</summary>
    internal async Task Play(SceneObject? timeline, string name)
    {
        if (isClosed)
            return;
        MLog.Debug?.Log(LogModule.Gameplay + "CreateRole plays " + name);
        if (timeline.Alive()?.Get<TimelinePlayer>() is not { Asset: not null } player)
        {
            MLog.Error?.Log(LogModule.Gameplay + $"CreateRole: {name} has no timeline player");
            return;
        }
        player.Get<RoleReplaceTrackBindings>()?.ReplaceBindings([man, woman]);
        var eye = CameraManager.CameraKit.RigBrain;
        foreach (var track in player.Outputs)
            if (track is CameraTrack)
                player.Bind(track, eye);
        director = player;
        Hold(eye.Output);
        MakeLive(rest);
        player.Play();
        var start = Time.Now;
        var isOffered = false;
        for (; !isClosed && player.IsPlaying; await Frame.Next())
        {
            Hold(eye.Output);
            if (isOffered || Time.Now - start < 0.5)
                continue;
            isOffered = true;
            OfferSkip().Forget();
        }
        if (isOffered)
            await UIManager.Close(PanelEnum.Skip);
    }

    internal void Skip()
    {
        if (director is { IsPlaying: true, Asset: { } timeline } player)
            player.Time = timeline.Length;
    }

    /// <summary>Moves the character to the camera's place and activates the camera.</summary>
    internal void StandBefore(VirtualCamera? camera)
    {
        if (isClosed || camera.Alive() is not { } eye || eye.Transform.Parent is not { } place)
            return;
        Scheduler.playerTrans!.SetPose(place.Position, place.Rotation);
        foreach (var body in new[] { man, woman })
            body.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
        MakeLive(eye);
    }

    internal async Task<Texture> TakePhoto()
    {
        photo ??= new RenderTarget(PhotoWidth, PhotoHeight, "profile photo");
        if (Scheduler.profilePhotoCamera.Alive() is not { } camera)
            return photo.Texture;
        foreach (var body in new[] { man, woman })
            body.Get<DefaultFace>()?.KeepEyesOpen();
        (camera.Target, camera.Light, camera.IsEnabled) = (photo, Daylight.Studio, true);
        for (var i = 0; i < 2 && !camera.IsDestroyed; i++)
        {
            // The character moves a little all the time, so the camera is aimed just before the photo is taken.
            var face = FaceOf(wanted == Gender.Male ? man : woman);
            camera.Transform.Position = face + new Vector3(0, .03f, PhotoDistance);
            camera.Transform.LookAt(face);
            await Frame.Next();
        }
        if (!camera.IsDestroyed)
            camera.IsEnabled = false;
        return photo.Texture;
    }

    /// <summary>Plays a gesture that shows the new part in this slot, unless one is already playing. Doesn't wait for it.</summary>
    internal void Notice(PartType slot)
    {
        var isMan = wanted == Gender.Male;
        var stance = isMan ? Scheduler.clothEditAnimatorController_male : Scheduler.clothEditAnimatorController_female;
        if (gesture != null || stance == null || (isMan ? man : woman).Get<LayerPlayer>() is not { } body
            || !gestures.TryGetValue(slot, out var name) || moves.GetValueOrDefault(name) is not { } move)
            return;
        gesture = body.Play(move);
        gesture.End = () =>
        {
            gesture = null;
            body.Play(stance);
        };
    }

    /// <summary>Changes the sex. If the player changes it several times while a model loads, the last choice counts.</summary>
    internal void SetGender(Gender gender, Action? onChanged)
    {
        if (gender == wanted || gender is not (Gender.Male or Gender.Female))
            return;
        wanted = gender;
        onChanged?.Invoke();
        if (!isChanging)
            ChangeGender().Forget();
    }

    async Task ChangeGender()
    {
        isChanging = true;
        try
        {
            Gender shown;
            do
            {
                shown = wanted;
                var (chosen, other) = shown == Gender.Male ? (man, woman) : (woman, man);
                gesture = null;
                other.IsActive = false;
                other.Transform.SetParent(set.Transform);
                chosen.Transform.SetParent(Scheduler.playerTrans!);
                chosen.Transform.SetLocalPose(Vector3.Zero, Quaternion.Identity);
                chosen.IsActive = true;
                AimAtFace(isWoman: shown == Gender.Female);
                Player.SetGender(shown);
                await Player.RandomChangeCommonAppearance();
            }
            while (!isClosed && shown != wanted);
        }
        finally
        {
            isChanging = false;
        }
    }

    /// <summary>Moves the camera for the face to the height of the model. Its height on the set is that for the male model.</summary>
    void AimAtFace(bool isWoman)
    {
        if (isWoman == isAimedAtWoman)
            return;
        isAimedAtWoman = isWoman;
        if (Scheduler.faceCreateVirtualCamera.Alive()?.Transform is { } camera)
            camera.AddLocalPositionY(isWoman ? -womanBelowMan : womanBelowMan);
    }

    static float HeightOf(SceneObject body) => FaceOf(body).Y - body.Transform.Position.Y;

    /// <summary>Returns the point between the model's eyes and mouth.</summary>
    static Vector3 FaceOf(SceneObject body) => (body.Transform.FindDeep("Head") ?? body.Transform).Position + new Vector3(0, .1f, 0);

    async Task OfferSkip()
    {
        if (await UIManager.Open<SkipPanel>() is { } panel)
            panel.RegisterSkipCallback(Skip);
    }

    /// <summary>
    /// Gives the resting camera the same view as <paramref name="eye"/>, so that the picture doesn't change between two shots.
    /// </summary>
    void Hold(Camera eye)
    {
        if (rest.Alive() is not { } camera)
            return;
        camera.Transform.SetPose(eye.Transform.Position, eye.Transform.Rotation);
        camera.FieldOfView = eye.FieldOfView;
    }

    /// <summary>Activates a camera. Of several cameras with the same priority, the one that was enabled last is used.</summary>
    static void MakeLive(VirtualCamera? camera)
    {
        if (camera.Alive() is not { } next)
            return;
        next.IsEnabled = false;
        next.IsEnabled = true;
    }

    void Film()
    {
        var kit = CameraManager.CameraKit;
        var eye = kit.RigBrain.Output;
        var (blend, wasOn) = (kit.RigBrain.DefaultBlend, kit.Camera.Object.IsActive);
        var (clear, background, mask, far) = (eye.Clear, eye.Background, eye.CullingMask, eye.Far);
        kit.Camera.Object.IsActive = false;
        kit.RigBrain.DefaultBlend = CameraBlend.Cut;
        (eye.Clear, eye.Background, eye.CullingMask, eye.Far, eye.Light) =
            (ClearFlags.Color, Color32.Rgb(0xC3E2EF), 1 << set.Layer, 120, Daylight.Studio);
        giveBack = () =>
        {
            kit.RigBrain.DefaultBlend = blend;
            kit.Camera.Object.IsActive = wasOn;
            (eye.Clear, eye.Background, eye.CullingMask, eye.Far, eye.Light) = (clear, background, mask, far, null);
        };
    }

    async Task<Template> Load(string path)
    {
        var handle = LoaderManager.LoadAssetAsyncHandle<Template>(path, 100);
        loaded.Add(handle);
        await handle;
        return handle.Status == AssetStatus.Succeed ? handle.Get<Template>()!
            : throw new FileNotFoundException($"{Phrase.Of("缺少文件：")}\n{path}");
    }
}
