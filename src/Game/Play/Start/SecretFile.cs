using System.Security.Cryptography;
using System.Text;

namespace Veyra.Play.Start;

/// A text in the player's folder that only this user of the machine can read: encrypted with a random key beside it.
sealed class SecretFile(string name)
{
    const int KeySize = 32, NonceSize = 12, TagSize = 16;

    string Path => System.IO.Path.Combine(DataFolder.Path, name);

    string KeyPath => Path + ".key";

    internal bool Exists => File.Exists(Path);

    /// On a full disk the last text stays.
    internal void Write(string text)
    {
        var key = ReadKey();
        if (key.Length != KeySize)
            WriteOwn(KeyPath, key = RandomNumberGenerator.GetBytes(KeySize));
        var nonce = RandomNumberGenerator.GetBytes(NonceSize);
        var plain = Encoding.UTF8.GetBytes(text);
        var tag = new byte[TagSize];
        var secret = new byte[plain.Length];
        using (var cipher = new AesGcm(key, TagSize))
            cipher.Encrypt(nonce, plain, secret, tag);
        WriteOwn(Path, [.. nonce, .. tag, .. secret]);
    }

    /// Null when there is none. A damaged one is moved aside and named in the fault, so the next reader finds none.
    internal string? Read()
    {
        if (!File.Exists(Path))
            return null;
        var bytes = File.ReadAllBytes(Path);
        try
        {
            var plain = new byte[bytes.Length - NonceSize - TagSize];
            using var cipher = new AesGcm(ReadKey(), TagSize);
            cipher.Decrypt(bytes.AsSpan(0, NonceSize), bytes.AsSpan(NonceSize + TagSize), bytes.AsSpan(NonceSize, TagSize), plain);
            return Encoding.UTF8.GetString(plain);
        }
        catch (Exception exception) when (exception is CryptographicException or ArgumentException or OverflowException)
        {
            throw new InvalidDataException(DamagedFile.KeepAside(Path), exception);
        }
    }

    internal void Delete()
    {
        File.Delete(Path);
        File.Delete(KeyPath);
    }

    byte[] ReadKey() => File.Exists(KeyPath) ? File.ReadAllBytes(KeyPath) : [];

    static void WriteOwn(string path, ReadOnlySpan<byte> bytes)
    {
        var half = path + ".new";
        File.Delete(half);
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        try
        {
            using (var stream = new FileStream(half, options))
                stream.Write(bytes);
            File.Move(half, path, overwrite: true);
        }
        finally
        {
            File.Delete(half);
        }
    }
}
