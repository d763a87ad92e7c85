/*
 * Write and Read mirror each other field by field, so a change to one needs the same change in the
 * other. A header with the counts and bone names comes first, followed by the rotations, places
 * and ways as raw memory. Only the number of ways is stored, because the other two lengths follow
 * from the frames and bones.
 */
using System.Runtime.InteropServices;
using System.Text;

namespace Engine.Animation;

/// <summary>Reads and writes the binary file format of animation clips.</summary>
public static class ClipFile
{
    public const string Kind = "clip";

    /// <summary>
    /// Stored with the lowest byte first, so a file begins with the letters CLP and the byte 1.
    /// </summary>
    const int Mark = 'C' | 'L' << 8 | 'P' << 16 | 1 << 24;
    const int Most = 1 << 20;

    public static byte[] Write(Clip clip)
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream, Encoding.UTF8);
        writer.Write(Mark);
        writer.Write(clip.FrameCount);
        writer.Write(clip.FramesPerSecond);
        writer.Write(clip.IsLooping);
        writer.Write(clip.Bones.Length);
        foreach (var bone in clip.Bones)
            writer.Write(bone);
        writer.Write(clip.Ways.Length);
        writer.Write(MemoryMarshal.AsBytes<Quaternion>(clip.Rotations));
        writer.Write(MemoryMarshal.AsBytes<Vector3>(clip.Places));
        writer.Write(MemoryMarshal.AsBytes<Vector3>(clip.Ways));
        writer.Flush();
        return stream.ToArray();
    }

    public static Clip Read(Stream stream, string name)
    {
        // The caller keeps ownership of the stream, which stays open.
        using var reader = new BinaryReader(stream, Encoding.UTF8, leaveOpen: true);
        if (reader.ReadInt32() != Mark)
            throw new InvalidDataException("the file isn't a clip of the current version");
        var frames = Count();
        var speed = reader.ReadSingle();
        var isLooping = reader.ReadBoolean();
        var bones = new string[Count()];
        for (var i = 0; i < bones.Length; i++)
            bones[i] = reader.ReadString();
        var ways = reader.ReadInt32();
        // Written as a negation so that NaN is refused too. Zero ways are valid and mean that the
        // body stays in place.
        if (frames == 0 || bones.Length == 0 || !(speed > 0) || ways < 0 || ways > Most)
            throw new InvalidDataException("the clip file is damaged");
        // The initializers run in the order written here, and each Array call reads on from the
        // last. Rotations, Places and Ways must therefore stay in file order.
        return new Clip
        {
            Name = name, Bones = bones, FrameCount = frames, FramesPerSecond = speed, IsLooping = isLooping,
            Rotations = Array<Quaternion>(frames * bones.Length), Places = Array<Vector3>(frames), Ways = Array<Vector3>(ways),
        };

        int Count() => reader.ReadInt32() is var count and >= 0 and < 65536 ? count
            : throw new InvalidDataException("the clip file is damaged");

        T[] Array<T>(int count) where T : unmanaged
        {
            // Refuses an impossible count before memory is reserved for it: 100 frames of 20 bones
            // need 2000 * 16 = 32000 bytes. If less than that remains, ReadExactly throws.
            if ((long)count * Marshal.SizeOf<T>() > stream.Length)
                throw new InvalidDataException("the clip file is damaged");
            var array = new T[count];
            stream.ReadExactly(MemoryMarshal.AsBytes(array.AsSpan()));
            return array;
        }
    }
}
