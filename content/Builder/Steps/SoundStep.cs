/*
 * Walks the blocks of a wave file, takes the number of channels from "fmt " and the samples from
 * "data", and skips blocks with other names. Only after the walk does it check that both were
 * found, so their order doesn't matter.
 */
using System.Buffers.Binary;
using System.Text;
using Engine.Sound;

namespace Content.Steps;

/// <summary>Cooks recordings: uncompressed wave files with 48 kHz and 16 bits.</summary>
sealed class SoundStep : IStep
{
    public string[] Endings => [".wav"];

    public int Version => 1 + 100 * SoundFile.Version;

    public void Cook(SourceFile file, IOutput output)
    {
        var channels = 0;
        var samples = Array.Empty<float>();
        // The first block follows the 12 bytes of the file's header; each block begins with a name
        // and a size of 4 bytes each.
        for (var at = 12; at + 8 <= file.Bytes.Length;)
        {
            var size = BinaryPrimitives.ReadUInt32LittleEndian(file.Bytes.AsSpan(at + 4));
            // This must come before the casts to int below, which a larger size would overflow.
            if (size > file.Bytes.Length - at - 8)
                throw new InvalidDataException("the wave file is incomplete");
            var block = file.Bytes.AsSpan(at + 8, (int)size);
            var name = Encoding.ASCII.GetString(file.Bytes, at, 4);
            if (name == "fmt " && size >= 16)
            {
                channels = BinaryPrimitives.ReadInt16LittleEndian(block[2..]);
                if (BinaryPrimitives.ReadInt32LittleEndian(block[4..]) != SoundFile.Rate
                    || BinaryPrimitives.ReadInt16LittleEndian(block[14..]) != 16)
                    throw new InvalidDataException("only wave files with 48 kHz and 16 bits are supported");
            }
            else if (name == "data")
            {
                samples = new float[block.Length / 2];
                // Dividing by 32768 brings samples into the range from -1 to just under 1: 16384
                // becomes 0.5.
                for (var i = 0; i < samples.Length; i++)
                    samples[i] = BinaryPrimitives.ReadInt16LittleEndian(block[(2 * i)..]) / 32768f;
            }
            // Blocks start at even places, so one of 5 bytes moves on by 8 + 6.
            at += 8 + (int)(size + size % 2);
        }
        if (channels is not (1 or 2) || samples.Length == 0)
            throw new InvalidDataException("the wave file has no mono or stereo sound");
        output.Add(file.Address, SoundFile.Kind, SoundFile.Write(samples, channels));
    }
}
