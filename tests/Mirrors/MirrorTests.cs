/*
 * Tests the mirror classes, which hold the data of a message and note whether it has changed since
 * the last ClearDirty or copy from a message. One test runs all message types through their
 * mirrors by reflection; the others use a few mirrors to pin down the rules for null, dirty and
 * list elements. The last two cover ClientDataEx, which merges mirrors and turns them into bytes.
 */
using ProtocolTests;
using Veyra.Mirrors;
using Veyra.Protocol;

namespace MirrorsTests;

public class MirrorTests
{
    /// <summary>
    /// Mirrors are copies of messages that track changes. Each must copy all fields of its message and of another mirror, and give the same
    /// bytes.
    /// </summary>
    [Fact]
    public void Messages_pass_through_their_mirrors_unchanged()
    {
        var seed = 0;
        foreach (var type in MessageTypes.All)
        {
            // Each type gets its own seed, so a failure can be repeated with the same contents.
            var message = new Filler(seed++).Fill(type);
            var bytes = message.Marshal();
            // The mirror's type is known only at run time, so dynamic picks the members and
            // overloads.
            dynamic mirror = Static(type, "CreateFromNetData", message)!;
            Assert.False(mirror.IsDirty);
            dynamic copy = Static(type, "CreateFromClientData", mirror);
            // The original is disposed before the copy is read, so the copy must not depend on it.
            // A second call must do no harm.
            mirror.Dispose();
            mirror.Dispose();

            Assert.Equal(bytes, ((PbObj)copy.ConvertToNetData(false)).Marshal());
            copy.CloneFromNetData((dynamic)message);
            // Copying a mirror onto itself must neither lose data nor count as a change.
            copy.CloneFromClientData(copy);
            Assert.False(copy.IsDirty);
            copy.CloneFromNetData(null);
            Assert.True(copy.IsNull && copy.IsDirty);
            // A null mirror gives no message, and the conversion leaves it dirty.
            Assert.Null(copy.ConvertToNetData(true));
            Assert.True(copy.IsDirty);
            copy.Dispose();
        }
    }

    /// <summary>
    /// The mirror is found by the name of its message plus "Client", so a message type without such
    /// a class fails here.
    /// </summary>
    static object? Static(Type message, string method, object argument) =>
        typeof(Vector3Client).Assembly.GetType($"Veyra.Mirrors.{message.Name}Client")!.GetMethod(method)!.Invoke(null, [argument]);

    [Fact]
    public void Only_real_changes_make_a_mirror_dirty()
    {
        var mirror = AvatarClient.Create();
        Assert.Equal((false, true, true), (mirror.IsNull, mirror.IsDirty, mirror.Voice.IsNull));
        mirror.ClearDirty();

        mirror.SetModelId(0);
        mirror.SetName(null);
        Assert.False(mirror.IsDirty);
        // An empty name differs from null, so this is a real change.
        mirror.SetName("");
        Assert.True(mirror.IsDirty);

        mirror.SetNull(true);
        mirror.ClearDirty();
        // The id is the same as before, but setting a field also ends the null state, and that is
        // a change.
        mirror.SetModelId(0);
        Assert.Equal((false, true), (mirror.IsNull, mirror.IsDirty));

        var point = Vector3Client.CreateFromNetData(new Vector3 { X = float.NaN });
        // Values are compared like with the == operator: -0 equals 0, so nothing changes, while
        // NaN differs even from itself and makes the mirror dirty again.
        point.SetY(-0f);
        Assert.False(point.IsDirty);
        point.SetX(float.NaN);
        Assert.True(point.IsDirty);
    }

    [Fact]
    public void A_list_keeps_its_elements_when_it_shrinks()
    {
        var mirror = AvatarClient.Create();
        var parts = mirror.PartList;
        parts.Resize(3);
        // The elements are remembered here to recognise them later by reference.
        AvatarPartClient[] made = [.. parts];
        parts.Resize(1);
        Assert.Equal((1, 3), (parts.Count, parts.Capacity));
        // Shrinking only lowers the count. The elements behind it are kept, and Produce hands out
        // the next of them instead of a new one.
        Assert.Same(made[1], parts.Produce());

        parts.RemoveAt(0);
        Assert.Equal([made[1]], parts);
        // RemoveAt puts the removed element right behind the remaining ones, so it is the next to
        // be reused, ahead of made[2].
        Assert.Same(made[0], parts.Produce());
        // The index is checked against the count of 2, not against the capacity of 3.
        Assert.Throws<ArgumentOutOfRangeException>(() => parts[2]);

        // A null element still takes its place.
        parts[0].SetNull(true);
        parts[1].SetPartId(5);
        var avatar = new Avatar();
        var bytes = mirror.ConvertToNetData(true)!.Marshal();
        // Unmarshal returns 0 on success.
        Assert.Equal(0, avatar.Unmarshal(bytes, 0, bytes.Length));
        Assert.Equal([0, 5], avatar.PartList.Select(part => part.PartId));
    }

    [Fact]
    public void Updates_are_merged_into_the_stored_data()
    {
        var kept = PlayerDataUpdateClient.Create();
        kept.Action.SetStateId(1);
        kept.PersonInteract.SetNull(false);
        var received = PlayerDataUpdateClient.Create();
        received.Action.SetStateId(2);
        received.StatisticsInfo.SetRoleLevel(3);
        ClientDataEx.UpdateFromClientData(kept, received, isLocalPlayer: true);
        // For the local player the stored action wins over the received one. Other parts are taken
        // over, including null: PersonInteract is null in the update and becomes so here.
        Assert.Equal((1, 3, true), (kept.Action.StateId, kept.StatisticsInfo.RoleLevel, kept.PersonInteract.IsNull));

        var frames = new List<FrameDataUpdateClient>();
        for (var i = 1; i <= 3; i++)
        {
            frames.Add(FrameDataUpdateClient.Create());
            frames[^1].SetFrame((ulong)i);
            frames[^1].SetSceneUnique((ulong)i);
            frames[^1].Players.Produce().SetEntityId((ulong)i);
        }
        var all = FrameDataUpdateClient.Create();
        ClientDataEx.AddUpToFrameData(all, frames);
        // The sum has the frame number of the last update but the SceneUnique of the first, and
        // the players of all three in order.
        Assert.Equal((3ul, 1ul), (all.Frame, all.SceneUnique));
        Assert.Equal([1ul, 2, 3], all.Players.Select(player => player.EntityId));
    }

    [Fact]
    public void The_custom_action_returns_a_new_array_each_time()
    {
        var action = CustomActionClient.Create();
        action.SetActionMapID(4);
        var first = ClientDataEx.ToBytes(action);
        // ToBytes also clears the dirty flag. The next calls still give the same bytes, in an
        // array of their own, so a caller can keep the first one.
        Assert.False(action.IsDirty);
        Assert.Equal(first, ClientDataEx.ToBytes(action));
        Assert.NotSame(first, ClientDataEx.ToBytes(action));
        action.SetNull(true);
        Assert.Throws<ArgumentNullException>(() => ClientDataEx.ToBytes(action));
    }
}
