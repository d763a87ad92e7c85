using Engine;
using Engine.Interface;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Authored;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.MLogRuntime;
using static Veyra.Gameplay.Config.ConfigEnum;

namespace Veyra.Gameplay.Modules.UI;

/// One thing that can be done here, with the key for it.
[StandIn("what things offer without the server")]
public sealed class InteractionHintWidget : UIWidget
{
    /// As the button: who presses twice means it once.
    const float ClickInterval = 1;

    static readonly string[] inputs = ["", InputEventId.Interact_F, InputEventId.Interact_G, InputEventId.Interact_H];
    static readonly string[] letters = Enum.GetNames<InteractKey>();

    Action? _onClick;
    InteractKey _keyType;
    int _version;
    bool _isSetData;
    double lastKeyPress = double.NegativeInfinity;

    public override WidgetEnum Name => WidgetEnum.InteractionHintWidget;

    public override Type ViewType => typeof(InteractionHintWidgetView);

    /// Who offers it. 0 for what the game itself offers.
    public ulong EntityId { get; private set; }

    public int Cmd { get; private set; }

    public bool IsShow { get; private set; }

    public int ClientInteractTipId { get; set; }

    InteractionHintWidgetView View => (InteractionHintWidgetView)_baseView!;

    /// A command that an entity offers, as the designers describe it. It stays hidden until `DisPlay` shows it.
    public async Task SetData(ulong entityId, int abilityId, int commandId, Action? onClick, Action<ulong, int, int>? onClickCommand, InteractKey keyType)
    {
        (EntityId, Cmd) = (entityId, commandId);
        Begin(keyType, () =>
        {
            onClick?.Invoke();
            onClickCommand?.Invoke(entityId, abilityId, commandId);
        });
        var version = _version;
        if (!ConfigLoader.CommandDisplayInfoMap.TryGetValue(commandId, out var row))
        {
            MLog.Error?.Log(LogModule.Interact + "Nothing says how command " + commandId + " is shown.");
            return;
        }
        if (row.displayInfoType == InteractDisplayInfoType.Default)
        {
            View.hintTextLabelPro.value = row.displayMessage;
            if (FlagData.IconDB.TryGetValue(row.iconAsset, out var icon))
                await MuiUtil.ShowPicture(View.interactionImage, icon);
        }
        else if (row.displayInfoType == InteractDisplayInfoType.ByUnitTemplate && !await ShowThing(entityId, row.iconAsset > 0, version))
            return;
        _isSetData &= version != _version;
    }

    /// Shows itself when its picture has come.
    public async Task SetData(string desc, string icon, Action onClick, InteractKey keyType)
    {
        Begin(keyType, onClick);
        View.hintTextLabelPro.value = desc;
        var version = _version;
        if (!await MuiUtil.ShowPicture(View.interactionImage, icon) || _baseView == null || version != _version)
            return;
        _isSetData = false;
        Show();
    }

    public void Show()
    {
        IsShow = true;
        View.interactionHintWidget.Style.Display = Display.Flex;
        InitMotionState("ShowInteractionHintWidget");
        TryPlay("ShowInteractionHintWidget");
        SetWindowKey();
    }

    public void Hide()
    {
        (EntityId, Cmd) = (0, 0);
        Disappear();
    }

    /// False while it is still being filled. One that stands there already only changes its key.
    public bool DisPlay(bool isShow, InteractKey keyType)
    {
        if (!isShow)
        {
            Disappear();
            return true;
        }
        var isOtherKey = _keyType != keyType;
        _keyType = keyType;
        if (_isSetData)
            return false;
        if (!IsShow)
            Show();
        else if (isOtherKey)
            SetWindowKey();
        return true;
    }

    protected override Task OnCreate()
    {
        View.hintButton.SetClickInterval(ClickInterval);
        View.hintButton.onClick += OnClick;
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        View.hintButton.onClick -= OnClick;
        UnsubscribeKey();
    }

    /// By the name that designers gave it. False when it has none, or when something else is shown by now.
    async Task<bool> ShowThing(ulong entityId, bool hasPicture, int version)
    {
        var guid = DataManager.TryQuery(entityId, out NetObjectData? thing) ? thing.EditorInfoData?.EditorGuid : null;
        if (await EditorConfigManager.LoadConfig<Character>(guid) is not { } kind)
        {
            MLog.Error?.Log(LogModule.Interact + "Nobody has named the thing " + entityId + ".");
            return false;
        }
        if (_baseView == null || version != _version)
            return false;
        View.hintTextLabelPro.value = kind.characterName;
        if (hasPicture && kind.icon != null)
            View.interactionImage.Style.BackgroundImage = new TexturePicture(kind.icon);
        return true;
    }

    void Begin(InteractKey keyType, Action onClick)
    {
        (_keyType, _onClick, _isSetData) = (keyType, onClick, true);
        _version++;
        Disappear();
    }

    void Disappear()
    {
        IsShow = false;
        View.interactionHintWidget.Style.Display = Display.None;
        UnsubscribeKey();
    }

    void SetWindowKey()
    {
        UnsubscribeKey();
        if (Define.platformType != EPlatformType.Standalone)
            return;
        View.keyGroup.Style.Display = _keyType == InteractKey.None ? Display.None : Display.Flex;
        if (_keyType == InteractKey.None)
            return;
        View.keyLabelPro.value = letters[(int)_keyType];
        InputManager.InputEvent.Subscribe(inputs[(int)_keyType], OnKey);
    }

    void UnsubscribeKey()
    {
        foreach (var input in inputs.AsSpan(1))
            InputManager.InputEvent.Unsubscribe(input, OnKey);
    }

    void OnKey()
    {
        if (Time.UnscaledNow - lastKeyPress < ClickInterval)
            return;
        lastKeyPress = Time.UnscaledNow;
        OnClick();
    }

    void OnClick() => _onClick?.Invoke();
}
