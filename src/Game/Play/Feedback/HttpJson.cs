namespace Veyra.Play.Feedback;

/// The answer to a picture that was sent. Code 0 is success.
sealed record HttpJson(int code, string? msg, FilePathData? data);

sealed record FilePathData(string? path);
