using Veyra.Protocol;

namespace Veyra.Play.Social;

public sealed class ContactOperation : StoreOperation<ContactData>
{
    public void UpdateFromNetData(ContactProto message)
    {
        data.IsDating = message.IsDating;
        // A message that only reports the date doesn't contain the contacts.
        if (message.ContactInfo.Count == 0)
            return;
        var known = data.ContactIdList.ToArray();
        data.Clear();
        for (var i = 0; i < message.ContactInfo.Count; i++)
            data.ContactIdList.Add(message.ContactInfo[i].ContactId);
        if (known.Length > 0)
            foreach (var id in data.ContactIdList.Except(known))
                EventManager.SendEvent(HudEvents.ShowDynamicContactMessage, id);
        for (var i = 0; i < message.ContactRelationInfo.Count; i++)
            data.Favorability[message.ContactRelationInfo[i].ContactId] = message.ContactRelationInfo[i].Favorability;
        data.Notify(DataSignalType.ContactDataChanged);
    }

    public List<int> GetContactInfoList() => data.ContactIdList;

    public bool IsDating() => data.IsDating;

    /// <summary>Returns how much a contact likes the player; 0 for unknown contacts.</summary>
    public int GetFavorability(int contactId) => data.Favorability.GetValueOrDefault(contactId);

    public void UpdateDancerInfo(bool isDating) => data.IsDating = isDating;
}
