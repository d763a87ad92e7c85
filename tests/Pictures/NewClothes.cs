/*
 * Sends two people through the same three outfits in opposite order and takes a picture after each
 * change. Wear builds the update for either of them; the twin's Follow runs while time passes.
 */
using PicturesTests.Walking;
using Veyra.Protocol;
using ConfigLoader = Veyra.Config.ConfigLoader;

namespace PicturesTests;

/// <summary>The server says that the player and another one change clothes: parts, colours, and a hat that is taken off again.</summary>
public class NewClothes : GroundPicture
{
    static readonly int[][] looks =
    [
        [5102, 14125, 15107, 16102, 13101, 22003, 23004], [5102, 14125, 15107, 16102, 22001, 23006],
        [5103, 14131, 15110, 16101, 13106, 17101, 22005, 23002],
    ];

    protected override Picture Take()
    {
        TestGround.Enter(content, new Vector3(0, 0.02f, 0));
        var twin = new Twin();
        var moments = new List<Picture>();
        TestGround.AddCamera(24, new Vector3(1.6f, 1.6f, 5.5f), new Vector3(0.65f, 0.95f, 0));
        for (var i = 0; i < looks.Length; i++)
        {
            Wear(TestGround.Player.Data!, looks[i]);
            // Counts from the end: the twin wears the third outfit while the player wears the
            // first, and both wear the second at the same time.
            Wear(DataManager.Peds[Twin.Entity], looks[^(i + 1)]);
            TestGround.Hold("", 1, twin.Follow);
            TestGround.Hold("", 0.1, twin.Follow);
            moments.Add(Graphics.Read().Resized(426, 240));
        }
        return Sheet.Of(moments, 3);
    }

    /// <summary>
    /// The list holds the whole outfit and not the change, so a part is taken off by leaving it
    /// out, as 13101 is in the second look. The config table tells which part of the body an item
    /// belongs to.
    /// </summary>
    static void Wear(PlayerData who, int[] look)
    {
        var info = new HumanBaseInfo { Id = who.EntityId, RoleId = who.EntityId, Gender = 1 };
        foreach (var part in look)
            info.PartList.Add(new AvatarPart { PartId = (int)ConfigLoader.AvatarPartMap[part].partType, ItemId = part });
        who.UpdateData(new PlayerDataUpdate { EntityId = who.EntityId, BaseInfo = info });
    }
}
