namespace RUI;

/// <summary>A group of toggles of which exactly one is on.</summary>
public sealed class RToggleGroup : RElement
{
    protected override void Start()
    {
        var toggles = new List<RToggle>();
        Object.GetAllInChildren(toggles);
        foreach (var toggle in toggles)
        {
            ((MToggle)toggle.Element).SetWithoutNotify(toggle == toggles[0]);
            toggle.AddListener(isOn => Keep(toggles, toggle, isOn));
        }
    }

    /// <summary>Switches the other toggles off, and prevents the active one from being switched off.</summary>
    static void Keep(List<RToggle> toggles, RToggle changed, bool isOn)
    {
        foreach (var toggle in toggles)
            if (toggle == changed)
                ((MToggle)toggle.Element).SetWithoutNotify(true);
            else if (isOn)
                ((MToggle)toggle.Element).Set(false, sendEvent: false);
    }
}
