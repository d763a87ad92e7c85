namespace Veyra.Play.Start.Update;

// Names as the version service writes them.

sealed record AppVersionCheck(string vcode, string m_device_id = "");

sealed record AppVersionCheckRes(string? latest_version, string? latest_version_code, bool is_force_update, bool close_hot_update);
