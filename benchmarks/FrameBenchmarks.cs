/*
 * Compares encoding and decoding in two formats. Fill makes random content once, and copies it
 * into the other format's message, so both sides handle the same values. It also prints both
 * sizes.
 */
using BenchmarkDotNet.Attributes;
using Google.Protobuf;
using ProtocolTests;
using Veyra.Protocol;
using Theirs = Benchmarks.Protobuf;

/// <summary>Compares a frame update for 50 players, 100 characters and 40 vehicles with protocol buffers of the same content.</summary>
[MemoryDiagnoser, ShortRunJob]
public class FrameBenchmarks
{
    readonly FrameDataUpdate ours = new();
    readonly FrameDataUpdate received = new();
    /// <summary>
    /// Encode writes into this array and Decode reads it. That works in any order, because Encode
    /// writes the same message again.
    /// </summary>
    byte[] ourBytes = [];

    Theirs.FrameDataUpdate theirs = new();
    byte[] theirBytes = [];

    [GlobalSetup]
    public void Fill()
    {
        // The fixed seed gives the same content in each run, which keeps results comparable.
        var filler = new Filler(seed: 1, fullness: 0.3);
        ours.Frame = 300;
        for (var i = 0; i < 50; i++)
            ours.Players.Add((PlayerDataUpdate)filler.Fill(typeof(PlayerDataUpdate)));
        for (var i = 0; i < 100; i++)
            ours.Npcs.Add((NpcDataUpdate)filler.Fill(typeof(NpcDataUpdate)));
        for (var i = 0; i < 40; i++)
            ours.Vehicles.Add((VehicleDataUpdate)filler.Fill(typeof(VehicleDataUpdate)));
        ourBytes = ours.Marshal();
        theirs = (Theirs.FrameDataUpdate)ProtobufCopy.Of(ours, Theirs.FrameDataUpdate.Descriptor);
        theirBytes = theirs.ToByteArray();
        Console.WriteLine($"{ourBytes.Length} bytes, with protocol buffers {theirBytes.Length}");
    }

    [Benchmark]
    public int Encode() => ours.MarshalTo(ourBytes, 0);

    [Benchmark]
    public void EncodeProtobuf() => theirs.WriteTo(theirBytes.AsSpan());

    [Benchmark]
    public unsafe int Decode()
    {
        // The message is reused, so the time of emptying it counts as part of decoding. The other
        // decoder returns a new message each time.
        received.Clear();
        fixed (byte* data = ourBytes)
            return received.Unmarshal(data, ourBytes.Length);
    }

    [Benchmark]
    public Theirs.FrameDataUpdate DecodeProtobuf() => Theirs.FrameDataUpdate.Parser.ParseFrom(theirBytes);
}
