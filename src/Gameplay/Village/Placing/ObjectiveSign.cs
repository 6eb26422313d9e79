/*
 * Lays out the objective panel and hands its parts to an ObjectiveSignUI, which later fills in the
 * icon, price, name and progress and decides what is visible. These parts therefore start empty or
 * at zero here.
 */
namespace Fernhallow;

/// <summary>Builds the panel in the corner of the screen that shows the next workshop to save up for.</summary>
internal static class ObjectiveSign
{
    internal static SceneObject Compose(InGameUIController hud)
    {
        var icon = Ui.Image(default(Sprite), RectLayout.At(0, 0.5f, 82, 82, 12, 2));
        icon.Get<Image>()!.Trimmed = true;
        var price = Ui.Text("", RectLayout.At(0, 1, 110, 34, 150, -14), 25, FontWeight.ExtraBold, TextAlign.Left);
        var saved = Ui.Progress(0, RectLayout.At(0, 0, 178, 32, 104, 16));
        // Fills the same rectangle as the building container below, so the two would overlap if
        // both were active. OnCoinsUpdated shows one and hides the other.
        var coins =
            Ui.Container("Saving up", RectLayout.Fill(), Ui.Image("icon-coin", RectLayout.At(0, 1, 36, 36, 106, -14)), price, saved);
        var name = Ui.Text("", RectLayout.Fill(left: 104, top: 12, right: 14, bottom: 46), 24, FontWeight.ExtraBold, TextAlign.Left);
        var build = Ui.Text(Ui.Key("Objective_Build"), RectLayout.At(0, 0, 180, 30, 104, 16), 20, FontWeight.SemiBold, TextAlign.Left);
        var building = Ui.Container("Build it", RectLayout.Fill(), name, build);
        var click = new Button();
        var sign = Ui.Inset(RectLayout.Fill(), icon, coins, building).With(click);
        var objective = new ObjectiveSignUI
        {
            _ObjectiveSignObject = sign,
            _CoinsMissionObject = coins,
            _BuildingMissionObject = building,
            _CoinObjectiveText = price.Label(),
            _BuildingObjectiveText = name.Label(),
            _FillImage = saved.Get<Slider>()!,
            Icon = icon.Get<Image>(),
        };
        click.Clicked += objective.OpenStore;
        // The component sits on the outer container because it switches the inner sign off and on.
        // Hiding the sign thus leaves the component's own object active.
        return Ui.Container("Objective", RectLayout.At(0, 1, 304, 108, 34, -116), sign).With(objective);
    }
}
