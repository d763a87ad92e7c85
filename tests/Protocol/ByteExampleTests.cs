using Veyra.Protocol;

namespace ProtocolTests;

public class ByteExampleTests
{
    /// <summary>
    /// Returns the examples: the name of a message, its bytes, and the bytes that must result from reading and writing it again. The two
    /// differ, for example, if a bool was sent as 2.
    /// </summary>
    public static IEnumerable<TheoryDataRow<string, string, string>> Examples()
    {
        using var text = new StreamReader(typeof(ByteExampleTests).Assembly.GetManifestResourceStream("ByteExamples.tsv")!);
        while (text.ReadLine() is { } line)
        {
            var cells = line.Split('\t');
            yield return (cells[0], cells[1], cells[^1]);
        }
    }

    [Theory]
    [MemberData(nameof(Examples))]
    public unsafe void Decodes_and_encodes_to_the_same_bytes(string name, string hex, string written)
    {
        var bytes = Convert.FromHexString(hex);
        var message = MessageTypes.New(MessageTypes.All.Single(type => type.Name == name));

        Assert.Equal(0, message.Unmarshal(bytes, 0, bytes.Length));
        Assert.Equal(written, Convert.ToHexStringLower(message.Marshal()));
        Assert.Equal(bytes.Length, message.Size());

        var copy = MessageTypes.New(message.GetType());
        copy.GetType().GetMethod("CloneFrom")!.Invoke(copy, [message]);
        message.Clear();
        Assert.Equal(0, message.Size());
        Assert.Equal(written, Convert.ToHexStringLower(copy.Marshal()));

        fixed (byte* data = bytes)
            Assert.Equal(0, message.Unmarshal(data, bytes.Length));
        Assert.Equal(written, Convert.ToHexStringLower(message.Marshal()));
    }
}
