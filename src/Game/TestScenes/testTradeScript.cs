/*
 * Registers a handler with OnTrade under a fixed name, and has a page with two buttons that call
 * the purchase methods by hand.
 */
namespace Fernhallow;

/// <summary>Example of a service that can be bought. It only logs the purchase.</summary>
#pragma warning disable CS8981 // stores refer to this class by its lower-case name
public sealed class testTradeScript : Component
#pragma warning restore CS8981
{
    private const string Named = "Wyvale.testTradeScript";

    /// <summary>
    /// The handler ignores its four arguments, so a trade leaves the same line in the log as a
    /// press of the button.
    /// </summary>
    internal static void Register() => OnTrade.Register(Named, static (_, _, _, _) => BuyService());

    internal static SceneObject Compose() => Ui.Container(nameof(testTradeScript), RectLayout.Fill(),
        DevUi.OperationButtons(RectLayout.Fill(), ("BuyProduct", BuyProduct), ("BuyService", BuyService))).With(new testTradeScript());

    public static void BuyProduct() => Log.Info("Buy");

    public static void BuyService() => Log.Info("Buy");
}
