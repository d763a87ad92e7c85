/*
 * Checks which calls MessageRecorder writes to its file, and the bytes of a record. The recorder
 * is a shared instance and DataFolder.Path is static, so the test redirects the path before it
 * touches the recorder.
 */
using Veyra.Protocol;

namespace ProtocolTests;

public class RecorderTests
{
    [Fact]
    public void A_record_is_a_header_of_16_bytes_and_the_body()
    {
        DataFolder.Path = Directory.CreateTempSubdirectory("veyra-tests").FullName;
        var recorder = MessageRecorder.Instance;
        // Leaves no record, like the call after StopRecording: the file has room for just the two
        // between.
        recorder.RecordMessage(1, 1, new Ping(), 0, MessageType.Push);
        recorder.StartRecording();
        recorder.RecordMessage(5, 0x0102, new IVector3 { X = 1 }, 9, MessageType.Call);
        recorder.RecordMessage(2, 3, null, 0, MessageType.Push);
        recorder.StopRecording();
        recorder.RecordMessage(1, 1, new Ping(), 0, MessageType.Push);

        var bytes = File.ReadAllBytes(Path.Combine(DataFolder.Path, "MessageRecords", recorder.CurrentFileName));
        var age = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds() - BitConverter.ToInt64(bytes);
        Assert.InRange(age, 0, 60_000);
        Assert.Equal("01020105" + "04000000" + "81820401", Convert.ToHexString(bytes[8..20]));
        // The first record has a body of four bytes; the second has no message and consists of the
        // header alone.
        Assert.Equal(20 + 16, bytes.Length);
        Directory.Delete(DataFolder.Path, recursive: true);
    }
}
