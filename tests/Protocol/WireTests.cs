/*
 * Checks how whole messages turn into bytes and back, through the array and the native versions of
 * Unmarshal. Bodies are written as hex: a key, which is a varint with the kind of the field in its
 * last digit, then the value. A result of 0 means success and a negative one is an error code.
 */
using Veyra.Protocol;

namespace ProtocolTests;

public unsafe class WireTests
{
    static byte[] Bytes(string hex) => Convert.FromHexString(hex.Replace(" ", ""));

    static int Read(PbObj message, string hex) => message.Unmarshal(Bytes(hex), 0, Bytes(hex).Length);

    /// <summary>
    /// The key 86c605 is 6 + (0x46 &lt;&lt; 7) + (5 &lt;&lt; 14) = 0x16306, so its kind is 6, which
    /// doesn't exist: -3. With 81c605 the kind is 1, but no byte of a value follows: -5.
    /// </summary>
    [Theory]
    [InlineData("", 0)]
    [InlineData("ffffffffffffffffffff 01", -1)] // A key of eleven bytes.
    [InlineData("818a04 ff", -1)] // The body ends inside a value.
    [InlineData("82ac08 0000", -2)] // The body ends inside a float.
    [InlineData("84bc10 ffffffff0f", -1)] // A known field with a negative length.
    [InlineData("84c611 ffffffff0f", -4)] // An unknown field with a negative length.
    [InlineData("86c605 01", -3)]
    [InlineData("81c605", -5)]
    public void Invalid_bodies_return_an_error_code(string hex, int code) =>
        Assert.Equal(code, Read(new Veyra.Protocol.Action(), hex));

    [Fact]
    public void Native_memory_has_other_codes_for_bodies_that_end_early()
    {
        // The three bytes are a key of kind 4 without its length. Ping accepts them and Vector3
        // refuses them, so the codes of one message don't hold for another.
        fixed (byte* data = Bytes("84c611"))
            Assert.Equal((-1, -1, -1, -2, 0), (
                new Ping().Unmarshal((nint)0, 0),
                new Ping().Unmarshal((nint)data, -1),
                new Vector3().Unmarshal(data, 3),
                new Vector3().Unmarshal(data, -1),
                new Ping().Unmarshal(data, 3)));
    }

    /// <summary>Both bodies hold two fields that the message doesn't have: a float and a text.</summary>
    [Fact]
    public void Unknown_fields_are_written_back_after_the_known_ones()
    {
        var unknown = "82c609 0000803f 84c411 026869";
        var keepsAll = new LockInfo();
        var keepsLast = new Vector2();
        Assert.Equal(0, Read(keepsAll, unknown + "81820405"));
        // Vector2 keeps one unknown field, so the text replaces the float.
        Assert.Equal(0, Read(keepsLast, unknown + "8282080000803f"));
        Assert.Equal(Bytes("81820405" + unknown), keepsAll.Marshal());
        Assert.Equal(Bytes("8282080000803f" + "84c411026869"), keepsLast.Marshal());
    }

    /// <summary>The last element of the list takes two bytes, but the list ends after the first.</summary>
    [Fact]
    public void An_element_may_exceed_its_list_unless_the_list_is_strict()
    {
        // The length 2 covers 01 and ac, but 300 is the pair ac 02.
        var loose = new GameTipNtf();
        var strict = new LoginRes();
        Assert.Equal(0, Read(loose, "858414 02 01ac02"));
        Assert.Equal([1, 300], loose.ParamList);
        Assert.Equal(-1, Read(strict, "858c14 02 01ac02"));
    }

    [Fact]
    public void A_union_sends_only_the_member_it_names()
    {
        var sent = new SceneEvent { EnumType = SceneEventType.Kill, Kill = new KillInfo(), Hit = new HitData() };
        var received = new SceneEvent();
        Assert.Equal(0, received.Unmarshal(sent.Marshal(), 0, sent.Size()));
        Assert.Equal((SceneEventType.Kill, true, true), (received.EnumType, received.Kill != null, received.Hit == null));
        // No member has the number 9, so nothing is sent although two are set.
        sent.EnumType = (SceneEventType)9;
        Assert.Empty(sent.Marshal());
    }

    [Fact]
    public void A_message_copies_the_values_that_it_is_given()
    {
        var corner = new IVector3 { X = 7 };
        var box = new IRect { Min = corner };
        corner.X = 8;
        // Assigning a message to itself must not empty it before the values are copied.
        box.Min = box.Min;
        box.CloneFrom(box);
        Assert.Equal(7, box.Min!.X);
        Assert.Null(box.Max);
    }

    [Fact]
    public void Long_contents_get_long_length_fields_and_small_arrays_are_refused()
    {
        var text = new string('é', 9000);
        var message = new ErrorLogMessage();
        var field = typeof(ErrorLogMessage).GetFields().Single(field => field.FieldType == typeof(string));
        field.SetValue(message, text);
        var bytes = message.Marshal();
        // A key of three bytes, a length of three since 18000 is above 16383, and two bytes for
        // each letter.
        Assert.Equal(3 + 3 + 18000, bytes.Length);
        Assert.Equal(0, message.Unmarshal(bytes, 0, bytes.Length));
        Assert.Equal(text, field.GetValue(message));
        for (var room = 0; room < 8; room++)
            Assert.Throws<ArgumentOutOfRangeException>(() => message.MarshalTo(new byte[room], 0));
        Assert.Throws<ArgumentOutOfRangeException>(() => message.MarshalTo(new byte[bytes.Length - 1], 0));
        // The result is the position after the message, not its size.
        Assert.Equal(bytes.Length + 1, message.MarshalTo(new byte[bytes.Length + 1], 1));
    }
}
