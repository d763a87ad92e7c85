using Engine.Animation;
using Veyra.Base.Authored;
using Veyra.Config;
using SceneObject = Engine.SceneObject;

namespace Veyra.World.Held;

/// A place for one thing in somebody's hand. Its model hangs there, seen or not.
public sealed class Hold(Controller owner, int slotIndex)
{
    /// Seconds in which its sound dies away when it is put away.
    const float Fade = 0.2f;

    readonly Dictionary<string, Transition> moves = [];
    LayerPlayer? player;
    bool isShown;

    public int SlotIndex { get; } = slotIndex;

    /// 0 for an empty place.
    public int PropId { get; private set; }

    /// Null until it has loaded.
    public HoldItemData? HoldItemData { get; private set; }

    public SceneObject? Obj { get; private set; }

    /// The server has been told of a change and has yet to say what is here now.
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

    /// What the thing itself does, such as a fan that opens. Most do nothing.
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
            MLog.Error?.Log(LogModule.Gameplay + "Hold: there is no item " + propId);
            return;
        }
        var thing = await EditorConfigManager.LoadConfig<Character>(item.guid);
        if (thing is not { holdItemData: { } data, prefab: { } template })
        {
            MLog.Error?.Log(LogModule.Gameplay + "Hold: nothing says how the item " + propId + " is held");
            return;
        }
        var own = data.AnimationInfo;
        var loaded = new List<(string Name, Transition? Move)>();
        foreach (var name in new[] { own.ObjectStartAnimation, own.ObjectLoopAnimation, own.ObjectEndAnimation })
            if (name != "")
                loaded.Add((name, await LoaderManager.LoadAssetAsync<Transition>(name)));
        var model = await template.InstantiateAsync();
        // Meanwhile he may hold something else, or be gone.
        if (model == null || PropId != propId || Obj != null || owner.Alive() == null)
        {
            model?.Destroy();
            return;
        }
        HoldItemData = data;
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
