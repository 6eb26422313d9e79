namespace Fernhallow;

/// <summary>
/// Stores the villages of players who have signed in with one service. Each method calls one of its two callbacks, on the main thread.
/// </summary>
public interface ICloudSave
{
    void UploadData(string rawData, Action? OnUploadSuccess, Action? OnUploadFailed);

    void DownloadData(Action<string>? OnDownloadSuccess, Action? OnDownloadFailed);

    void DeleteData(Action? OnDeleteSuccess, Action? OnDeleteFailed);
}
