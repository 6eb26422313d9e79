namespace Fernhallow;

/// <summary>Where the villages are kept of those who sign in in one way. One of the two answers comes, in the game's own thread.</summary>
public interface ICloudSave
{
    void UploadData(string rawData, Action? OnUploadSuccess, Action? OnUploadFailed);

    void DownloadData(Action<string>? OnDownloadSuccess, Action? OnDownloadFailed);

    void DeleteData(Action? OnDeleteSuccess, Action? OnDeleteFailed);
}
