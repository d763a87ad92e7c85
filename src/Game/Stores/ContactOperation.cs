/*
 * Rebuilds the contacts, their favorability and the dating flag from each server message and
 * notifies listeners once all of it is in place.
 */
using Veyra.Framework.Lib;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.UI;

public sealed class ContactOperation : StoreOperation<ContactData>
{
    public void UpdateFromNetData(ContactProto message)
    {
        _data.Clear();
        for (var i = 0; i < message.ContactInfo.Count; i++)
            _data.ContactIdList.Add(message.ContactInfo[i].ContactId);
        for (var i = 0; i < message.ContactRelationInfo.Count; i++)
            _data.Favorability[message.ContactRelationInfo[i].ContactId] = message.ContactRelationInfo[i].Favorability;
        _data.IsDating = message.IsDating;
        _data.Notify(DataSignalType.ContactDataChanged);
    }

    /// <summary>
    /// Hands out the live list, so the next message changes it for a caller that keeps it.
    /// </summary>
    public List<int> GetContactInfoList() => _data.ContactIdList;

    public bool IsDating() => _data.IsDating;

    /// 0 for strangers.
    public int GetFavorability(int contactId) => _data.Favorability.GetValueOrDefault(contactId);

    /// <summary>
    /// Sends no notification, unlike a full update.
    /// </summary>
    public void UpdateDancerInfo(bool isDating) => _data.IsDating = isDating;
}
