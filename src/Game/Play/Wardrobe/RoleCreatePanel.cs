/*
 * Runs character creation as a state machine over CreateStage, where Show alone changes the stage
 * and decides which of four widgets is visible. OnOpen must finish first, because it creates the
 * widgets that SetModel and Show use; a caller then starts the face pass or the clothes pass with
 * one of the two ShowRandom methods. Button presses and events arrive at PressNext,
 * PressCustomLook and GoBack, which choose the next stage. The face pass ends by closing the panel
 * after the name, the clothes pass once RoleManager.EditRole has succeeded.
 */
using System.Numerics;
using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;
using AvatarPart = Veyra.Config.AvatarPart;

namespace Veyra.Play.Wardrobe;

/// <summary>
/// Creates the player's character. The first time it opens, the player chooses the face, body, voice and name; the second time, the
/// clothes.
/// </summary>
public sealed class RoleCreatePanel : UIPanel<RoleCreateView>
{
    public enum CreateStage { RandomCreateFace, CreateFace, GenderSelect, InputName, RandomDressUp, DressUp }

    /// <summary>Seconds during which a new page ignores confirmation, in case the player has just skipped a cutscene with Enter.</summary>
    internal const double Unread = 0.7;

    /// <summary>Seconds after which a new page takes confirmations even from a player who never stops pressing.</summary>
    const double LongestBurst = 3;

    /// <summary>Degrees by which the character turns for each unit that the mouse is dragged.</summary>
    const float RotationSpeed = 0.5f;

    /// <summary>Steps that were reported. A player who goes back and on again is counted once.</summary>
    readonly HashSet<CreateStage> reported = [];

    /// <summary>
    /// The widgets stay null until OnOpen has created them, whatever their declared types say.
    /// </summary>
    AppearanceRandomWidget randomWidget = null!;
    AppearanceSelectionWidget appearanceWidget = null!;
    AppearanceGenderWidget genderWidget = null!;
    InputNameWidget inputWidget = null!;
    BodyPartsMap? model;
    CreateStage stage, stageBeforeName;
    /// <summary>
    /// Id of the pointer that turns the character, or -1 while there is none.
    /// </summary>
    int dragging = -1;
    float lastPlace;
    Quaternion? firstRotation;
    double shownAt, lastEarlyPress;
    bool isSending, namesWayBack;

    /// <summary>Returns to the previous step. The panel itself can't be left.</summary>
    public override bool GoBack()
    {
        // The widget gets the press first. Only when Turn returns false does going back leave the
        // stage.
        if (IsChoosingParts && appearanceWidget.Turn(-1))
            return true;
        // The two random stages have no case because each is the start of its pass, so the press
        // is swallowed there.
        switch (stage)
        {
            case CreateStage.GenderSelect:
                Show(CreateStage.RandomCreateFace);
                break;
            case CreateStage.CreateFace:
                Show(CreateStage.GenderSelect);
                break;
            case CreateStage.InputName:
                Show(stageBeforeName);
                break;
            case CreateStage.DressUp:
                Show(CreateStage.RandomDressUp);
                break;
        }
        return true;
    }

    /// <summary>
    /// These two stages share the appearance widget, its inner paging through Turn, and the
    /// dragging of the character.
    /// </summary>
    bool IsChoosingParts => stage is CreateStage.CreateFace or CreateStage.DressUp;

    public void SetModel(BodyPartsMap model)
    {
        this.model = model;
        appearanceWidget.SetModel(model);
        genderWidget.SetModel(model);
        inputWidget.SetModel(model);
    }

    public void ShowRandomCreateFaceUI() => Show(CreateStage.RandomCreateFace);

    public void ShowRandomDressUpUI() => Show(CreateStage.RandomDressUp);

    protected override async Task OnOpen()
    {
        Listen(WardrobeEvents.RoleCreatePressNext, PressNext);
        Listen(WardrobeEvents.RoleCreatePressCustomLook, PressCustomLook);
        Listen(WardrobeEvents.RoleCreatePressRandomLook, PressRandomLook);
        Listen(WardrobeEvents.RoleCreateSwitchAppearance, OnSwitchAppearance);
        Listen(TipEvents.PressCommonBackButton, () => GoBack());
        View.nextButton.onClick = PressNext;
        View.cameraGroup.On<PointerDownEvent>(OnPointerDown);
        View.cameraGroup.On<PointerMoveEvent>(OnPointerMove);
        View.cameraGroup.On<PointerUpEvent>(OnPointerUp);
        // The group and the full-size widget roots inside it ignore the pointer themselves, so
        // that they don't cover the camera group, which receives the drags.
        View.contentGroup.Picking = Picking.Ignore;
        randomWidget = await Add<AppearanceRandomWidget>();
        appearanceWidget = await Add<AppearanceSelectionWidget>();
        inputWidget = await Add<InputNameWidget>();
        genderWidget = await Add<AppearanceGenderWidget>();
        CursorManager.ShowCursor();
        if (Define.platformType == EPlatformType.Mobile)
            MuiUtil.ShowCommonBackButton();
    }

    protected override void OnClose()
    {
        CursorManager.HideCursor();
        NameWayBack(false);
        if (Define.platformType == EPlatformType.Mobile)
            MuiUtil.HideCommonBackButton();
    }

    protected override void OnClear()
    {
        // OnOpen may have stopped before it created every widget, hence the null checks.
        randomWidget?.Clear();
        appearanceWidget?.Clear();
        inputWidget?.Clear();
        genderWidget?.Clear();
    }

    async Task<T> Add<T>() where T : UIWidget, new()
    {
        var widget = await UIManager.CreateWidget<T>() ?? throw new FileNotFoundException(Phrase.Of("缺少界面 {0}", typeof(T).Name));
        var root = widget.RootElement!;
        root.IsShown = false;
        root.Style.Position = Position.Absolute;
        root.Style.Width = root.Style.Height = Length.Percent(100);
        root.Picking = Picking.Ignore;
        View.contentGroup.Add(root);
        return widget;
    }

    void Show(CreateStage next)
    {
        // Remembers whether the name was reached from RandomCreateFace or CreateFace, so that
        // GoBack returns there. The second condition keeps a repeated Show(InputName) from storing
        // InputName itself, which would trap the player on that page.
        if (next == CreateStage.InputName && stage != CreateStage.InputName)
            stageBeforeName = stage;
        // Must be read before stage is overwritten. Coming back from the name, the face editor
        // opens at its end, not at its beginning.
        var comesBack = stage == CreateStage.InputName;
        stage = next;
        // Both times start together, so a new page ignores confirmation for Unread seconds even if
        // nothing has been pressed yet.
        shownAt = lastEarlyPress = Time.UnscaledNow;
        SetShown(randomWidget, stage is CreateStage.RandomCreateFace or CreateStage.RandomDressUp);
        SetShown(appearanceWidget, IsChoosingParts);
        SetShown(genderWidget, stage == CreateStage.GenderSelect);
        SetShown(inputWidget, stage == CreateStage.InputName);
        View.nextButton.IsShown = IsChoosingParts || stage == CreateStage.GenderSelect;
        if (stage == CreateStage.CreateFace)
            appearanceWidget.ShowCreateFaceUI(fromItsEnd: comesBack);
        else if (stage == CreateStage.DressUp)
            appearanceWidget.ShowDressUpUI();
        else if (stage is CreateStage.RandomCreateFace or CreateStage.RandomDressUp)
            randomWidget.Ask(isOfClothes: stage == CreateStage.RandomDressUp);
        else if (stage == CreateStage.InputName)
            inputWidget.ShowPlayerName(model?.Name ?? "");
        else if (stage == CreateStage.GenderSelect && model != null)
            genderWidget.SetModel(model);
        // Stages without dragging show the character in the rotation it had before the first drag.
        if (!IsChoosingParts)
            ResetModelRotation();
        NameWayBack(stage is not (CreateStage.RandomCreateFace or CreateStage.RandomDressUp));
    }

    /// <summary>Shows or hides the key hint for going back. Touch screens have a button instead.</summary>
    void NameWayBack(bool hasOne)
    {
        // Leaves early if nothing changes, so closing the panel clears the guide tip only if this
        // panel has shown it.
        if (hasOne == namesWayBack || Define.platformType == EPlatformType.Mobile)
            return;
        namesWayBack = hasOne;
        if (hasOne)
            MuiUtil.ShowGuideTip(new KeyGuide(KeyGuideType.Letter, "#返回", [KeyCaps.Back]));
        else
            MuiUtil.ClearGuideTip();
    }

    static void SetShown(UIWidget widget, bool isShown) => widget.RootElement!.IsShown = isShown;

    void PressNext()
    {
        var now = Time.UnscaledNow;
        // On the random pages each early press restarts the wait: after presses at 0.5 s and 1.0
        // s, the next one counts from 1.7 s. From 3 s after the page appeared, a press is accepted
        // regardless. Other pages don't restart the wait and accept presses from 0.7 s. The name
        // page has no wait.
        if (stage != CreateStage.InputName && now - lastEarlyPress < Unread && now - shownAt < LongestBurst)
        {
            // The player is still pressing the key that skipped the cut scene, so the page ignores it for longer.
            if (stage is CreateStage.RandomCreateFace or CreateStage.RandomDressUp)
                lastEarlyPress = now;
            return;
        }
        // A true result means that the widget has used the press for its own paging, so the stage
        // stays.
        if (IsChoosingParts && appearanceWidget.Turn(1))
            return;
        // A random face leads straight to the name. GenderSelect and CreateFace are entered only
        // by way of PressCustomLook or by going back.
        switch (stage)
        {
            case CreateStage.RandomCreateFace:
            case CreateStage.CreateFace:
                // Add returns false for a stage already in the set, which is what limits the event
                // to one per stage.
                if (reported.Add(stage))
                    Trace.PostEvent($"{stage}");
                Show(CreateStage.InputName);
                break;
            case CreateStage.GenderSelect:
                Show(CreateStage.CreateFace);
                break;
            case CreateStage.InputName:
                UIManager.Close(PanelEnum.RoleCreate).Forget();
                EventManager.SendEvent(WardrobeEvents.RoleCreateFaceFinished);
                break;
            case CreateStage.RandomDressUp:
            case CreateStage.DressUp:
                SendClothes().Forget();
                break;
        }
    }

    void PressCustomLook()
    {
        if (stage == CreateStage.RandomCreateFace)
            Show(CreateStage.GenderSelect);
        else if (stage == CreateStage.RandomDressUp)
            Show(CreateStage.DressUp);
    }

    void PressRandomLook()
    {
        // Other stages yield null, as does a missing configuration, and then the loop below
        // changes nothing.
        var slots = stage switch
        {
            CreateStage.RandomCreateFace => ConfigLoader.RandomPart?.roleCreateRandomFace,
            CreateStage.RandomDressUp => ConfigLoader.RandomPart?.roleCreateRandomDress,
            _ => null,
        };
        foreach (var slot in slots ?? [])
            model?.RandomChangePart(slot).Forget();
    }

    void OnSwitchAppearance(int index, AvatarPart part) => model?.ChangePart(part.id).Forget();

    /// <summary>Saves the clothes. If the server refuses them, the reason is shown and the player can try again.</summary>
    async Task SendClothes()
    {
        // Disabling the button isn't enough, because the RoleCreatePressNext event also leads
        // here. The flag stops a second request while one is running.
        if (isSending || model == null || RoleManager.Role is not { } role)
            return;
        isSending = true;
        View.nextButton.IsEnabled = false;
        var isDone = await RoleManager.EditRole(new Avatar { AvatarId = role.AvatarId, PartList = model.ToPartList() });
        isSending = false;
        // The panel may have been closed during the wait, and then its View must not be touched.
        if (!HasView)
            return;
        // Enabled again before the result is checked, so that a refused request can be repeated.
        View.nextButton.IsEnabled = true;
        if (!isDone)
            return;
        UIManager.Close(PanelEnum.RoleCreate).Forget();
        Trace.PostEvent("DressUp");
        EventManager.SendEvent(WardrobeEvents.RoleCreateClothesFinished);
    }

    void OnPointerDown(PointerDownEvent e)
    {
        if (!IsChoosingParts || model.Alive() is not { } body)
            return;
        dragging = e.PointerId;
        lastPlace = e.Position.X;
        // Stored only at the first drag since the last reset. Later drags must not replace it, or
        // the reset would restore an already turned character.
        firstRotation ??= body.Transform.Rotation;
        Pointers.Capture(e.PointerId, View.cameraGroup);
    }

    void OnPointerMove(PointerMoveEvent e)
    {
        if (e.PointerId != dragging || model.Alive() is not { } body)
            return;
        // Uses the distance since the previous event: from x = 100 to x = 120 gives (100 - 120) *
        // 0.5 = -10 degrees around the vertical axis.
        var turn = Angles.ToRotation(new Vector3(0, (lastPlace - e.Position.X) * RotationSpeed, 0));
        // Normalizing keeps rounding errors from adding up over many small turns.
        body.Transform.LocalRotation = Quaternion.Normalize(body.Transform.LocalRotation * turn);
        lastPlace = e.Position.X;
    }

    void OnPointerUp(PointerUpEvent e)
    {
        if (e.PointerId != dragging)
            return;
        dragging = -1;
        Pointers.Release(e.PointerId, View.cameraGroup);
    }

    void ResetModelRotation()
    {
        // Ends a drag that is still going on, so that further movements of that pointer don't turn
        // the character again.
        dragging = -1;
        if (firstRotation is { } first && model.Alive() is { } body)
            body.Transform.Rotation = first;
        // Forgotten so that the next drag stores the rotation that the character has then.
        firstRotation = null;
    }
}
