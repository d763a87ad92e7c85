/*
 * Takes a name, cleans and shortens it while it is typed, and asks the server to create the
 * character. Each change runs through RemoveBlanks and then CheckNameLength, which also decides
 * whether the enter button works. The button and the Submitted event both lead to OnEnterButton
 * and from there to Enter. SetModel must come first, as nothing is sent without a model.
 */
using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Wardrobe;

/// <summary>Lets the player enter the name of a new character and creates it, unless the server refuses the name.</summary>
public sealed class InputNameWidget : UIWidget<InputNameWidgetView>
{
    /// <summary>Minimum number of seconds between two random names.</summary>
    const float RandomInterval = 1;

    /// <summary>Error messages by the server's result code.</summary>
    static readonly Dictionary<int, string> verdicts = new() { [1] = "#昵称格式错误", [2] = "#昵称已被占用", [3] = "#昵称中包含敏感词汇" };

    BodyPartsMap? model;
    /// <summary>
    /// Negative infinity lets the first random name through at any time.
    /// </summary>
    double lastRandom = double.NegativeInfinity, shownAt;
    bool isAsking;

    public void SetModel(BodyPartsMap model) => this.model = model;

    public void ShowPlayerName(string name)
    {
        shownAt = Time.UnscaledNow;
        View.typeNameTextField.Value = name;
        CheckNameLength();
        View.typeNameTextField.Focus();
        View.typeNameTextField.SelectAll();
    }

    protected override Task OnCreate()
    {
        View.randomNameButton.onClick = OnRandomNameButton;
        View.enterButton.onClick = OnEnterButton;
        View.typeNameTextField.Submitted += OnEnterButton;
        View.typeNameTextField.On<ValueChangedEvent<string>>(_ =>
        {
            RemoveBlanks();
            CheckNameLength();
        });
        CheckNameLength();
        return Task.CompletedTask;
    }

    void RemoveBlanks()
    {
        var field = View.typeNameTextField;
        var text = field.Value;
        var name = text.Replace(" ", "").Replace("\n", "").Replace("\r", "");
        if (name.Length == text.Length)
            return;
        // Moves the caret back by the number of removed characters. With "a b" and the caret at 2,
        // one blank goes and the caret lands at 1, right after the "a". The maximum covers blanks
        // removed behind a caret near the start.
        var caret = Math.Max(field.Caret + name.Length - text.Length, 0);
        // Setting the text without notification keeps the change handler from running itself
        // again.
        field.SetWithoutNotify(name);
        field.Caret = Math.Min(caret, name.Length);
    }

    /// <summary>
    /// Shortens the name to the maximum length. As on the server, rare characters count as two and are never cut in half.
    /// </summary>
    void CheckNameLength()
    {
        View.alertGroup.IsShown = false;
        var field = View.typeNameTextField;
        if (field.Value.Length > SocialLimits.LongestName)
        {
            var caret = field.Caret;
            // If the last character to be kept is the first half of a surrogate pair, one
            // character fewer is kept, so the result may be one below the limit.
            field.SetWithoutNotify(field.Value[..(SocialLimits.LongestName
                - (char.IsHighSurrogate(field.Value[SocialLimits.LongestName - 1]) ? 1 : 0))]);
            field.Caret = Math.Min(caret, field.Value.Length);
        }
        // Length counts UTF-16 units, so a single rare character already counts as two towards the
        // minimum.
        SetEnterButtonEnabled(field.Value.Length >= SocialLimits.ShortestName);
    }

    void SetEnterButtonEnabled(bool isEnabled)
    {
        View.enterButton.IsEnabled = isEnabled && !isAsking;
        View.enterButton.SetClass("disable", !View.enterButton.IsEnabled);
    }

    void OnRandomNameButton()
    {
        if (Time.UnscaledNow - lastRandom < RandomInterval)
        {
            MLog.Debug?.Log(LogModule.UI + "InputNameWidget.OnRandomNameButton 请勿频繁点击");
            return;
        }
        lastRandom = Time.UnscaledNow;
        View.typeNameTextField.Value = BodyPartsMap.GetRandomName();
    }

    void OnEnterButton()
    {
        // Submitted can arrive while the button is disabled, so its state is checked here too. The
        // time since ShowPlayerName must exceed Unread, which ignores a press carried over from
        // the step before.
        if (!isAsking && View.enterButton.IsEnabled && model != null && Time.UnscaledNow - shownAt > RoleCreatePanel.Unread)
            Enter(model, View.typeNameTextField.Value).Forget();
    }

    async Task Enter(BodyPartsMap model, string name)
    {
        // Set before the button is updated, because SetEnterButtonEnabled reads it; typing during
        // the request can't enable the button again.
        isAsking = true;
        SetEnterButtonEnabled(false);
        var result = await RoleManager.CreateRole(Describe(model, name));
        isAsking = false;
        // The widget may have lost its view while the server was answering.
        if (!HasView)
            return;
        // This enables the button again but also hides the alert, so it has to run before a
        // verdict is shown.
        CheckNameLength();
        if (verdicts.TryGetValue(result, out var verdict))
        {
            View.alertGroup.IsShown = true;
            View.alertLabelPro.value = verdict;
        }
        // Only 0 means that the character exists, and only then does the model get the name and
        // the next step begin.
        if (result != 0)
            return;
        model.SetName(name);
        EventManager.SendEvent(WardrobeEvents.RoleCreatePressNext);
    }

    static Avatar Describe(BodyPartsMap model, string name) => new()
    {
        AvatarId = 1, ModelId = 1, Gender = (int)model.Gender, Name = name, PartList = model.ToPartList(),
        Voice = new VoicePart { VoiceAge = (int)model.VoiceAge, VoiceTone = model.VoiceTone },
    };
}
