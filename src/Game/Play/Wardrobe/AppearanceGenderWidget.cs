/*
 * Connects the buttons and the slider with the character given to SetModel. Age and tone are
 * written to the model at once, while a change of gender is sent as an event and shown when its
 * callback runs. PlaySample reads all its values from the model, so the model must be changed
 * first.
 */
using Gender = Veyra.Config.ConfigEnum.Gender;

namespace Veyra.Play.Wardrobe;

/// <summary>Sets the gender and the voice of a new character.</summary>
public sealed class AppearanceGenderWidget : UIWidget<AppearanceGenderWidgetView>
{
    /// <summary>
    /// Null until SetModel is called; until then voice changes reach no character and no sample is
    /// played.
    /// </summary>
    BodyPartsMap? model;

    /// <summary>Shows the values of a character and applies later changes to it.</summary>
    public void SetModel(BodyPartsMap model)
    {
        this.model = model;
        ShowGender(model.Gender);
        ShowVoiceAge(model.VoiceAge);
        View.voiceSlider.SetWithoutNotify(model.VoiceTone / 100f);
    }

    protected override Task OnCreate()
    {
        View.maleButton.onClick = () => Choose(Gender.Male);
        View.femaleButton.onClick = () => Choose(Gender.Female);
        View.babyVoiceButton.onClick = () => Choose(VoiceAge.Young);
        View.teenVoiceButton.onClick = () => Choose(VoiceAge.Middle);
        View.adultVoiceButton.onClick = () => Choose(VoiceAge.Old);
        // The slider's fraction becomes whole hundredths, rounded up and at most 100: 0.501 gives
        // 51. SetModel divides by 100 to go back.
        View.voiceSlider.onDragging = value => model?.SetVoiceTone(Math.Min((int)MathF.Ceiling(value * 100), 100));
        // The tone follows the drag, but the sample waits for its end, so that it isn't started at
        // each step.
        View.voiceSlider.onDraggingEnd = _ => PlaySample();
        return Task.CompletedTask;
    }

    void Choose(Gender gender) => EventManager.SendEvent(WardrobeEvents.SwitchGender, gender, () =>
    {
        // The view may be gone by the time the callback runs.
        if (HasView)
            ShowGender(gender);
        PlaySample();
    });

    void Choose(VoiceAge age)
    {
        ShowVoiceAge(age);
        model?.SetVoiceAge(age);
        PlaySample();
    }

    /// <summary>Lets the player hear the chosen voice.</summary>
    void PlaySample()
    {
        if (HasView && model != null)
            AudioManager.PlayVoiceSample(model.Gender, model.VoiceAge, model.VoiceTone);
    }

    void ShowGender(Gender gender)
    {
        View.maleButton.selected = gender == Gender.Male;
        View.femaleButton.selected = gender == Gender.Female;
    }

    void ShowVoiceAge(VoiceAge age)
    {
        View.babyVoiceButton.selected = age == VoiceAge.Young;
        View.teenVoiceButton.selected = age == VoiceAge.Middle;
        View.adultVoiceButton.selected = age == VoiceAge.Old;
    }
}
