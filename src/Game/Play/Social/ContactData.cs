namespace Veyra.Play.Social;

/// The phone's contact book, in the server's order.
public sealed class ContactData : StoreData
{
    public List<int> ContactIdList { get; } = [];

    /// How much he is liked, by contact.
    public Dictionary<int, int> Favorability { get; } = [];

    public bool IsDating { get; set; }

    public override void Clear()
    {
        ContactIdList.Clear();
        Favorability.Clear();
    }
}
