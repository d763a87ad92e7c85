namespace Veyra.Play.Offers;

/// Something that is offered as a hint as long as it can be done.
sealed class LastingOffer
{
    int tip = -1;

    internal void Set(bool isOffered, string text, string icon, Action use)
    {
        if (isOffered == tip > 0)
            return;
        if (!isOffered)
            MuiUtil.ClearClientInteractTip(tip);
        tip = isOffered ? MuiUtil.AddInteractTip(Phrase.Of(text), icon, use) : -1;
    }

    /// The hints themselves are gone.
    internal void Forget() => tip = -1;
}
