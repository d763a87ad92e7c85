namespace Veyra.Play.Feedback;

/// <summary>The server's answer to an uploaded picture. Code 0 means success.</summary>
sealed record HttpJson(int code, string? msg, FilePathData? data);

sealed record FilePathData(string? path);
