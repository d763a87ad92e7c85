using Engine.Animation;
using Veyra.Base.Authored;
using Veyra.Config;
using SceneObject = Engine.SceneObject;

namespace Veyra.World.Held;

/// <summary>One slot for an item in a character's hand. The model is attached to the hand, visible or not.</summary>
public sealed class Hold(Controller owner, int slotIndex)
{
    /// <summary>Seconds for which the item's sound fades out when the item is hidden.</summary>
    const float Fade = 0.2f;

    readonly Dictionary<string, Transition> moves = [];
    LayerPlayer? player;
    bool isShown;

    public int SlotIndex { get; } = slotIndex;

    /// <summary>Id of the item in the table; 0 for an empty slot.</summary>
    public int PropId { get; private set; }

    /// <summary>How the item is held and used; null until it has loaded.</summary>
    public HoldItemData? HoldItemData { get; private set; }

    /// <summary>Movement with which the use of the item begins; null until it has loaded.</summary>
    public AnimationInfo? StartAnimation { get; private set; }

    public SceneObject? Obj { get; private set; }

    /// <summary>True between a reported change and the server's answer with the new content of the slot.</summary>
    public bool IsUpdating { get; set; }

    public void Update(HoldData? data)
    {
        IsUpdating = false;
        var propId = data?.NormalItem?.PropId ?? 0;
        if (propId == PropId)
            return;
        Dispose();
        PropId = propId;
        if (propId > 0)
            LoadModel(propId).Forget();
    }

    public void Show() => SetShown(true);

    public void Hide() => SetShown(false);

    /// <summary>Plays an animation of the item itself, such as a fan that opens. Most items have none.</summary>
    public void Play(string move)
    {
        if (moves.GetValueOrDefault(move) is { } transition && player.Alive() is { } own)
            own.Play(transition).NormalizedTime = 0;
    }

    public void Dispose()
    {
        if (Obj.Alive() is { } model)
        {
            Show(model, false);
            model.Destroy();
        }
        moves.Clear();
        Obj = null;
        HoldItemData = null;
        StartAnimation = null;
        PropId = 0;
    }

    void SetShown(bool value)
    {
        if (Obj.Alive() is { } model && isShown != value)
            Show(model, value);
        isShown = value;
    }

    void Show(SceneObject model, bool value)
    {
        var sound = HoldItemData!.AudioInfo.HoldPointEventName;
        if (!value && sound != "")
            AudioManager.StopAudioOnGameObject(model, sound, Fade);
        model.IsActive = value;
        if (value && sound != "")
            AudioManager.Play3DAudioAt(sound, model);
    }

    async Task LoadModel(int propId)
    {
        if (!ConfigLoader.ItemMap.TryGetValue(propId, out var item))
        {
            MLog.Error?.Log(LogModule.Gameplay + "Hold: unknown item " + propId);
            return;
        }
        var thing = await EditorConfigManager.LoadConfig<Character>(item.guid);
        if (thing is not { holdItemData: { } data, prefab: { } template })
        {
            MLog.Error?.Log(LogModule.Gameplay + "Hold: no settings for holding the item " + propId);
            return;
        }
        var own = data.AnimationInfo;
        var loaded = new List<(string Name, Transition? Move)>();
        foreach (var name in new[] { own.ObjectStartAnimation, own.ObjectLoopAnimation, own.ObjectEndAnimation })
            if (name != "")
                loaded.Add((name, await LoaderManager.LoadAssetAsync<Transition>(name)));
        var model = await template.InstantiateAsync();
        // The slot may have changed, or the character may be gone, while the model loaded.
        if (model == null || PropId != propId || Obj != null || owner.Alive() == null)
        {
            model?.Destroy();
            return;
        }
        HoldItemData = data;
        StartAnimation = FlagData.UseItemAnimDB.TryGetValue(propId, out var movement)
            ? new AnimationInfo
            {
                Name = movement, Layer = own.StartAnimation.Layer, MoveLayer = own.StartAnimation.MoveLayer,
                Events = own.StartAnimation.Events,
            }
            : own.StartAnimation;
        Obj = model;
        model.Transform.SetParent(owner.Transform.FindDeep(data.BaseInfo.PivotName) ?? owner.Transform, keepWorldPose: false);
        model.Transform.SetLocalPose(data.BaseInfo.HoldItemPos, Angles.ToRotation(data.BaseInfo.HoldItemRot));
        model.Transform.LocalScale = new Vector3(thing.modelScale);
        player = model.GetInChildren<LayerPlayer>(true);
        foreach (var (name, move) in loaded)
            if (move != null)
                moves[name] = move;
        Show(model, isShown);
        if (data.EffectInfo.EffectPath != "" && await LoaderManager.InstantiateAsync(data.EffectInfo.EffectPath) is { } effect)
            if (model.Alive() != null)
                effect.Transform.SetParent(model.Transform, keepWorldPose: false);
            else
                effect.Destroy();
    }
}
