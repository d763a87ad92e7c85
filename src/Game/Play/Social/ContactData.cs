namespace Veyra.Play.Social;

/// <summary>The phone's contacts, in the order of the server.</summary>
public sealed class ContactData : StoreData
{
    public List<int> ContactIdList { get; } = [];

    /// <summary>How much each contact likes the player, by the contact's id.</summary>
    public Dictionary<int, int> Favorability { get; } = [];

    public bool IsDating { get; set; }

    public override void Clear()
    {
        ContactIdList.Clear();
        Favorability.Clear();
    }
}
