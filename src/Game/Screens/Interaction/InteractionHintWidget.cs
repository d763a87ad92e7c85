using Engine;
using Engine.Interface;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// One thing that can be done here, with the key for it.
[StandIn("what the server and things in the world offer")]
public sealed class InteractionHintWidget : UIWidget
{
    static readonly string[] inputs = ["", InputEventId.Interact_F, InputEventId.Interact_G, InputEventId.Interact_H];

    Action? _onClick;
    InteractKey _keyType;

    public override WidgetEnum Name => WidgetEnum.InteractionHintWidget;

    public override Type ViewType => typeof(InteractionHintWidgetView);

    public bool IsShow { get; private set; }

    public int ClientInteractTipId { get; set; }

    InteractionHintWidgetView View => (InteractionHintWidgetView)_baseView!;

    public async Task SetData(string desc, string icon, Action onClick, InteractKey keyType)
    {
        _onClick = onClick;
        _keyType = keyType;
        SetWindowKey();
        View.interactionHintWidget.Style.Display = Display.None;
        View.hintTextLabelPro.value = desc;
        if (await MuiUtil.ShowPicture(View.interactionImage, icon) && _baseView != null)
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
        IsShow = false;
        View.interactionHintWidget.Style.Display = Display.None;
        UnsubscribeKey();
    }

    /// A tip that stands there already only changes its key.
    public void DisPlay(bool isShow, InteractKey keyType)
    {
        _keyType = isShow ? keyType : _keyType;
        if (!isShow)
            Hide();
        else if (IsShow)
            SetWindowKey();
        else
            Show();
    }

    protected override Task OnCreate()
    {
        View.hintButton.SetClickInterval(1);
        View.hintButton.onClick += OnClick;
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        View.hintButton.onClick -= OnClick;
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
        View.keyLabelPro.value = $"{_keyType}";
        InputManager.InputEvent.Subscribe(inputs[(int)_keyType], OnClick);
    }

    void UnsubscribeKey()
    {
        foreach (var input in inputs.AsSpan(1))
            InputManager.InputEvent.Unsubscribe(input, OnClick);
    }

    void OnClick() => _onClick?.Invoke();
}
