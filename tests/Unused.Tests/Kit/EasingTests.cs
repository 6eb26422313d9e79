/*
 * Pins the numbers of two easing classes, EasingCurves and Easings, and checks that they agree
 * with each other. One test compares single curves with known values, the other walks through the
 * curves of Easings.All in steps of 0.1 and looks up the partner in EasingCurves by name.
 */
namespace Fernhallow.Tests;

public class EasingTests
{
    /// <summary>
    /// Linear stops at 1 while Clerp goes on to 1.5. EaseInExpo doesn't start at 0 but at 2^-10 =
    /// 0.0009765625, and EaseInOutQuint at 0.25 gives 16 * 0.25^5 = 0.015625.
    /// </summary>
    [Theory]
    [InlineData(EasingCurves.List.Linear, 1.5f, 1)]
    [InlineData(EasingCurves.List.Clerp, 1.5f, 1.5f)]
    [InlineData(EasingCurves.List.Quadratic, 0.5f, 1)]
    [InlineData(EasingCurves.List.EaseInExpo, 0, 0.0009765625f)]
    [InlineData(EasingCurves.List.EaseOutExpo, 1, 0.9990234375f)]
    [InlineData(EasingCurves.List.EaseOutBounce, 1, 1)]
    [InlineData(EasingCurves.List.EaseOutElastic, 0.5f, 1.015625f)]
    [InlineData(EasingCurves.List.EaseInBack, 0.5f, -0.0876975f)]
    [InlineData(EasingCurves.List.EaseInOutBack, 0.5f, 0.5f)]
    [InlineData(EasingCurves.List.EaseInOutQuint, 0.25f, 0.015625f)]
    public void Easing_curves_return_their_exact_values(EasingCurves.List ease, float at, float expected) =>
        Assert.Equal(expected, EasingCurves.GetEaseValue(ease, at), 1e-5f);

    [Fact]
    public void Both_easing_classes_return_the_same_values_and_handle_unknown_curves()
    {
        Assert.Equal(33, Easings.Functions.Count);
        foreach (var ease in Enum.GetValues<Easings.All>())
        {
            // Parse throws on an unknown name, so a curve that exists only in Easings.All fails
            // here.
            var other = Enum.Parse<EasingCurves.List>(ease.ToString());
            for (var at = 0f; at <= 1; at += 0.1f) Assert.Equal(Easings.GetValue(ease, at), EasingCurves.GetEaseValue(other, at));
        }
        Assert.Equal(0.25f, Easings.GetValue(Easings.Mode.In, Easings.Type.Quad, 0.5f));
        // A mode and type that form no curve give -1, but an undefined curve number in
        // EasingCurves gives 0.
        Assert.Equal(-1, Easings.GetValue(Easings.Mode.Basic, Easings.Type.Quad, 0.5f));
        Assert.Equal(0, EasingCurves.GetEaseValue((EasingCurves.List)99, 0.5f));
    }
}
