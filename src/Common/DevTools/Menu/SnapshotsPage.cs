/*
 * Lays out the controls of the snapshot page and hands them to a new SnapshotCheatsUISection,
 * which supplies all behaviour. The buttons get no click handlers here, because the section
 * attaches its own in OnCreated. The start states of the checkboxes must match the start values of
 * the section's fields, as nothing copies one to the other.
 */
namespace Fernhallow;

/// <summary>Composes the page for snapshots.</summary>
internal static class SnapshotsPage
{
    internal static SnapshotCheatsUISection Compose()
    {
        // The list gets no place of its own yet; the section's FitList sets it when the page is
        // enabled.
        var (list, warning) = (DevUi.List(default), WarningLogic.Compose());
        var now = DevUi.Button("Take one now", null, At(0, 0, 180), isMain: true);
        var home = DevUi.Button("Back to the present", null, At(192, 0, 230));
        var (count, settings) = (DevUi.Text("", At(600, 0, 200)), DevUi.Button("Settings", null, At(780, 0, 120)));
        var filter = DevUi.Filter("Search by name", At(0, 1, 480));
        var important = DevUi.Checkbox("Important only", false, null, At(500, 1, 190));
        // Checked, to agree with sortOrder, which starts as true.
        var sort = DevUi.Checkbox("Newest first", true, null, At(710, 1, 190));
        var between = DevUi.Field("0", "", null, At(130, 2, 90), TextInputKind.Whole);
        var most = DevUi.Field("100", "", null, At(360, 2, 90), TextInputKind.Whole);
        var choice = DevUi.Button("Kinds", null, At(480, 2, 120));
        // These labels stand in display order, which differs from the type numbers: "Imported" is
        // at 3 here but has type 4, and "Downloaded" is at 4 but has type 3. The assignments of
        // kinds[0] to kinds[4] below follow this array, so move both together. All start checked,
        // which matches sortType 31.
        SceneObject[] kinds = [.. ((string[])["Automatic", "Event", "Local", "Imported", "Downloaded"])
            .Select(static (kind, i) => DevUi.Checkbox(kind, true, null, At(i * 176, 3, 170)))];
        var (load, delete) = (DevUi.Button("Go there", null, Low(0, 200), isMain: true), DevUi.Button("Delete", null, Low(212, 200)));
        var (upload, copy) = (DevUi.Button("Share", null, Low(424, 200)), DevUi.Button("Copy differences", null, Low(636, 200)));
        // Overlaps the place of the "Delete" button. That works because ShowButtons shows only one
        // of the two containers at a time.
        var number = DevUi.Field("Number", "", null, Low(212, 118), TextInputKind.Whole);
        var download = DevUi.Button("Download", null, Low(342, 140));
        var section = new SnapshotCheatsUISection
        {
            List = list, snapshotsContent = list.Part("Content"), Warning = warning, totalSnapshots = count.Label(),
            snapshotNow = now.Button(), reset = home.Button(),
            ElementButtons = Ui.Container("Selected", RectLayout.Fill(), load, delete, upload, copy).Hidden(),
            load = load.Button(), delete = delete.Button(), upload = upload.Button(), copyToClipboard = copy.Button(),
            UploadButtons = Ui.Container("Shared", RectLayout.Fill(), DevUi.Text("Shared by somebody:", Low(0, 200)), number, download),
            idToDownload = number.Get<InputField>()!, download = download.Button(),
            Settings = Ui.Container("Settings", RectLayout.Fill(), DevUi.Text("One every", At(0, 2, 130)), between,
                DevUi.Text("s, at most", At(232, 2, 120)), most, choice).Hidden(),
            unfoldSettings = settings.Button(), autoSnapshotTime = between.Get<InputField>()!, maxSnapshotsNumber = most.Get<InputField>()!,
            checks = Ui.Container("Kinds", RectLayout.Fill(), kinds).Hidden(), unfoldFilters = choice.Button(),
            timeToggle = kinds[0].Get<Toggle>()!, eventToggle = kinds[1].Get<Toggle>()!, demandToggle = kinds[2].Get<Toggle>()!,
            backupToggle = kinds[3].Get<Toggle>()!, onlineToggle = kinds[4].Get<Toggle>()!,
            filter = filter.Get<InputField>()!, important = important.Get<Toggle>()!, sort = sort.Get<Toggle>()!,
        };
        _ = Ui.Container("Snapshots", RectLayout.Fill(), now, home, count, settings, filter, important, sort,
            section.Settings, section.checks, list, section.UploadButtons, section.ElementButtons, warning.Owner).With(section);
        return section;

        // Rows lie 50 apart, counted from the top, so the settings in row 2 start at 100 and the
        // kinds in row 3 at 150. FitList adds the same 50 for each.
        static RectLayout At(float x, int row, float width) => RectLayout.At(0, 1, width, 42, x, -row * 50);
        // Measured from the bottom edge. The height of 42 fits into the 52 that FitList keeps
        // free.
        static RectLayout Low(float x, float width) => RectLayout.At(0, 0, width, 42, x, 0);
    }
}
