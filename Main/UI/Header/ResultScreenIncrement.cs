using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// The rule of most menus: the header counts gains of these sources after these screens, or after any if none is named.
public sealed class ResultScreenIncrement(List<ReceivableSourceEnum> sources, params ScreenType[] screens)
{
    readonly List<ScreenType> resultScreen = [.. screens];
    ScreenType previousScreen;

    public void AddSource(ReceivableSourceEnum source) => sources.Add(source);

    public void AddScreen(ScreenType screen) => resultScreen.Add(screen);

    public bool ShouldIncrement(ScreenType currentScreen, bool isPopup)
    {
        var result = false;
        if (!isPopup && CurrencyIncrementManager.instance is { } increments)
        {
            if (sources.Contains(increments.latestIncrementSource))
                result = resultScreen.Count == 0 || resultScreen.Contains(previousScreen);
            else
                increments.ResetIncrements();
        }
        previousScreen = currentScreen;
        return result;
    }
}
