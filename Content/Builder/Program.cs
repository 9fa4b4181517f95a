using Tarnwick.Content.Builder.World;

return args switch
{
    ["check", .. var rest] => WorldCommands.Check(rest),
    ["balance", .. var rest] => WorldCommands.Balance(rest),
    _ => WorldCommands.Help(),
};
