namespace Veyra.Play.Offers;

/// <summary>Shows an offer for as long as a condition is met.</summary>
sealed class LastingOffer
{
    int tip = -1;

    internal void Set(bool isOffered, string text, string icon, Action use, OfferKind kind = OfferKind.Thing)
    {
        if (isOffered == tip > 0)
            return;
        if (!isOffered)
            MuiUtil.ClearClientInteractTip(tip);
        tip = isOffered ? MuiUtil.AddInteractTip(Phrase.Of(text), icon, use, kind: kind) : -1;
    }

    /// <summary>Takes the offer back. Its panel may already be gone.</summary>
    internal void Forget()
    {
        MuiUtil.ClearClientInteractTip(tip);
        tip = -1;
    }
}
