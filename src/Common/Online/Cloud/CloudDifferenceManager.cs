/*
 * Lets the player settle a conflict between the local village and the cloud copy. CloudDataView
 * stores the copy in cloudData and calls ShowConflictsResolver once no other window is in the way,
 * which fills both columns. A button then hides the window, passes the choice to CloudManager and
 * raises OnUpdateSave, on which the account panel refreshes its values. Compose builds the window
 * hidden, so a search for it must include inactive objects.
 */
namespace Fernhallow;

/// <summary>
/// The window "Two villages!". It shows the local village beside the one in the cloud, and lets the player choose which one to keep.
/// </summary>
public sealed class CloudDifferenceManager : Component
{
    /// <summary>Raised when the player has chosen a village.</summary>
    public static event Action? OnUpdateSave;

    /// <summary>
    /// Supplies only the rows to display. KeepCloudSave restores the CloudData held by
    /// CloudManager, whatever is set here.
    /// </summary>
    public CloudData? cloudData { get; set; }
    public required SceneObject localDifferenceParent { get; init; }
    public required SceneObject cloudDifferenceParent { get; init; }
    public required Button keepCloudSaveButton { get; init; }
    public required Button keepLocalDataButton { get; init; }

    public void ShowConflictsResolver()
    {
        Owner.Active = true;
        LocalData.Instance.ReloadData();
        ItemDifferenceView.Fill(cloudDifferenceParent, cloudData?.cloudDatas ?? []);
        ItemDifferenceView.Fill(localDifferenceParent, LocalData.Instance.localDatas);
    }

    public void KeepCloudSave()
    {
        Owner.Active = false;
        CloudManager.Instance.KeepCloudData();
        OnUpdateSave.Raise();
    }

    public void KeepLocalSave()
    {
        Owner.Active = false;
        // Uploads only if CanUpload is set and a user record exists. Otherwise OnUploadDenied is
        // raised, and the cloud copy isn't replaced.
        CloudManager.Instance.UploadLocalSave();
        OnUpdateSave.Raise();
    }

    internal static SceneObject Compose()
    {
        var (localSide, keepHere, localValues) = Side(inTheCloud: false, "Cloud_Here", "Cloud_KeepHere", -342);
        var (cloudSide, keepThere, cloudValues) = Side(inTheCloud: true, "Cloud_There", "Cloud_KeepThere", 342);
        var chooser = new CloudDifferenceManager
        {
            localDifferenceParent = localValues, cloudDifferenceParent = cloudValues, keepLocalDataButton = keepHere,
            keepCloudSaveButton = keepThere,
        };
        return Ui.Canvas("Two villages", 400, Ui.Window(Ui.Key("Cloud_Two"), 1410, 868, null,
            Ui.Text(Ui.Key("Cloud_Which"), RectLayout.Center(1200, 84, 0, 322), 29), localSide, cloudSide))
            .With(chooser, new BackKeyHandler())
            .Hidden();
    }

    protected override void OnEnabled()
    {
        keepCloudSaveButton.Clicked += KeepCloudSave;
        keepLocalDataButton.Clicked += KeepLocalSave;
    }

    /// <summary>
    /// Mirrors OnEnabled, so that a click doesn't run a choice twice after the window has been
    /// reopened.
    /// </summary>
    protected override void OnDisabled()
    {
        keepCloudSaveButton.Clicked -= KeepCloudSave;
        keepLocalDataButton.Clicked -= KeepLocalSave;
    }

    /// <summary>
    /// The sides are 648 wide, so x = -342 spans -666 to -18 and x = 342 spans 18 to 666, with a
    /// gap of 36 between them.
    /// </summary>
    private static (SceneObject Side, Button Keep, SceneObject Values) Side(bool inTheCloud, string title, string keep, float x)
    {
        var values = Ui.Container("Values", RectLayout.Center(600, 182, 0, -108))
            .With(new GridLayout { CellSize = ItemDifferenceView.Size, Spacing = new Vector2(8, 4), Columns = 2 });
        var button = Ui.TextButton(Ui.Key(keep), null, RectLayout.Center(436, 98, 0, -258));
        var side = Ui.Inset(RectLayout.Center(648, 656, x, -62),
            BalloonScenery.Village(inTheCloud, RectLayout.Center(614, 262, 0, 179)),
            Ui.Text(Ui.Key(title), RectLayout.Center(560, 46, 0, 17), 35, FontWeight.ExtraBold), values, button);
        return (side, button.Button(), values);
    }
}
